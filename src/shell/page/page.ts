import { inject, onBeforeMount, onMounted, onScopeDispose } from 'vue'
import { onBackground } from '@/platform/runtime'
import * as dialogs from './dialogs'
import * as navigation from './navigation'
import { type HookKind, type OpenPage, runHook, topPage } from './navigation'
import { pageKey } from './pageKey'

/**
 * The context of a page, for functions that ask or navigate on its behalf. Their navigation and dialogs are skipped once
 * the user has left the page.
 */
export type Page = ReturnType<typeof usePage>

/** The context of the current page, for its component and all components inside. */
export function usePage() {
  const { page, scroller } = inject(pageKey)!
  const on = (kind: HookKind) => (hook: () => unknown) => {
    page.hooks[kind].add(hook)
    onScopeDispose(() => page.hooks[kind].delete(hook))
  }
  const isOnTop = () => topPage.value === page
  /** Skips navigation when the user has left the page while it waited for a response. */
  const whileOnTop =
    <Args extends unknown[]>(go: (...args: Args) => unknown) =>
    async (...args: Args) =>
      void (isOnTop() && (await go(...args)))
  const timers = new Set<ReturnType<typeof setInterval>>()
  onScopeDispose(() => timers.forEach(clearInterval))
  function after(ms: number, run: () => unknown) {
    const timer = setTimeout(run, ms)
    timers.add(timer)
    return () => clearTimeout(timer)
  }

  /** Runs once the screen is set up, and whenever the page is on top again, also when the app returns to the foreground. */
  function onShow(hook: () => unknown) {
    on('show')(hook)
    onBeforeMount(() => isOnTop() && runHook(page, hook))
  }

  return {
    /** Its path in the page table: one component may serve several paths. */
    path: page.row.path,
    /** Values are strings, undefined when missing. */
    query: page.query as Record<string, string | undefined>,
    onShow,
    /** Loads data once per page. A failed load is retried at the next show. */
    onLoad(load: () => Promise<unknown>) {
      let loading: Promise<unknown> | undefined
      onShow(
        () =>
          (loading ??= load().catch(error => {
            loading = undefined
            throw error
          })),
      )
    },
    onHide: on('hide'),
    /** Runs when the page is covered by another one or the app goes to the background. */
    onUnseen(hook: () => unknown) {
      on('hide')(hook)
      onScopeDispose(onBackground(() => isOnTop() && hook()))
    },
    /** Runs once the page has left the stack; the page under it is on top then. */
    onClose: on('close'),
    onBottom: on('bottom'),
    /** The refresh indicator stays until the hook's promise settles. */
    onPullDown: on('pullDown'),
    /** Runs when the user goes back; a hook that returns true prevents it. */
    onBack: on('back') as (hook: () => boolean | void) => void,
    /** Registers an overlay that the next back closes. Returns the function to call once it is closed. */
    covered(close: () => unknown) {
      const hold = () => {
        close()
        return true
      }
      page.hooks.back.add(hold)
      return () => void page.hooks.back.delete(hold)
    },
    onTitleButton: on('titleButton'),
    /** Runs when the open tab is tapped again. The tab shows a spinner until the hook's promise settles. */
    onTabTap: on('tabTap'),
    navigateTo: whileOnTop(navigation.navigateTo),
    redirectTo: whileOnTop(navigation.redirectTo),
    switchTab: whileOnTop(navigation.switchTab),
    reLaunch: whileOnTop(navigation.reLaunch),
    goSkip: whileOnTop(navigation.goSkip),
    userBack: whileOnTop(navigation.userBack),
    /** Closes the page, also when another one covers it by now. */
    navigateBack: (delta?: number) => navigation.navigateBack(delta, page),
    /** Asks the user. Resolves false when he has left the page. */
    confirmDialog: async (options: dialogs.DialogOptions) => isOnTop() && dialogs.confirmDialog(options),
    /** The same with several choices. */
    chooseDialog: async (options: dialogs.Choice) => (isOnTop() ? dialogs.chooseDialog(options) : undefined),
    /** Shows a message that has to be confirmed. */
    alertDialog: async (content: string, title?: string) => isOnTop() && dialogs.alertDialog(content, title),
    /** The error of a failed load. */
    state: page as Pick<OpenPage, 'loss'>,
    /** Loads a part of the page; a failure is shown in the page. */
    loadPart: (load: () => Promise<unknown>) => runHook(page, load),
    /** Runs the show hooks again. */
    loadAgain: () => navigation.loadAgain(page),
    hasWayBack: !navigation.isWayOut(page),
    isOnTop,
    setTitle: (title: string) => void (page.title = title),
    scrollTo: (top: number) => scroller()?.scrollTo({ top }),
    /** Runs with the offset whenever the page scrolls. */
    onScroll(hook: (top: number) => void) {
      const tell = (event: Event) => hook((event.target as HTMLElement).scrollTop)
      onMounted(() => scroller()?.addEventListener('scroll', tell, { passive: true }))
      onScopeDispose(() => scroller()?.removeEventListener('scroll', tell))
    },
    /** The element that scrolls, once the page is on the screen. */
    scroller,
    /** Timers that are cleared with the page. Each returns its cancel function. */
    after,
    every(ms: number, run: () => unknown) {
      const timer = setInterval(run, ms)
      timers.add(timer)
      return () => clearInterval(timer)
    },
    /** Lets some time pass. What comes after it never runs once the page is closed. */
    pause: (ms: number) => new Promise<void>(resolve => void after(ms, resolve)),
  }
}
