import { inject, onBeforeMount, onMounted, onScopeDispose } from 'vue'
import { onBackground } from '@/platform/runtime'
import * as dialogs from './dialogs'
import * as navigation from './navigation'
import { runHook, runHooks, topPage, type HookKind, type OpenPage } from './navigation'
import { pageKey } from './pageKey'

/**
 * A page, as it hands itself to a function that asks first and opens later. What that opens, closes or asks then is
 * the page's own doing, and is left undone once the person has gone on.
 */
export type Page = ReturnType<typeof usePage>

/** What a screen knows of its page. Works in the page itself and in every component on it. */
export function usePage() {
  const { page, scroller } = inject(pageKey)!
  const on = (kind: HookKind) => (hook: () => unknown) => {
    page.hooks[kind].add(hook)
    onScopeDispose(() => page.hooks[kind].delete(hook))
  }
  const isOnTop = () => topPage.value === page
  /** Whoever went on while the page waited for an answer is where he wants to be: nothing leads him away. */
  const whileOnTop =
    <Args extends unknown[]>(go: (...args: Args) => unknown) =>
    async (...args: Args) =>
      void (isOnTop() && (await go(...args)))
  const timers = new Set<ReturnType<typeof setInterval>>()
  onScopeDispose(() => timers.forEach(clearInterval))

  /** Runs once the screen is set up, and whenever the page is on top again, also when the app returns to the foreground. */
  function onShow(hook: () => unknown) {
    on('show')(hook)
    onBeforeMount(() => isOnTop() && runHook(page, hook))
  }

  return {
    /** The address by which the page table knows it: one screen may serve several. */
    path: page.row.path,
    /** Every value is a text, or undefined when the address had none. */
    query: page.query as Record<string, string | undefined>,
    onShow,
    /** Loads what doesn't change while the page is open. What got lost, or asked for a login, is loaded at the next show. */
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
    /** Runs when the person sees the page no longer: another one lies over it, or he has left the app. */
    onUnseen(hook: () => unknown) {
      on('hide')(hook)
      onScopeDispose(onBackground(() => isOnTop() && hook()))
    },
    /** Runs once the page has left the stack; the page under it is on top then. */
    onClose: on('close'),
    onBottom: on('bottom'),
    /** The pull-down mark stays until the hook's promise settles. */
    onPullDown: on('pullDown'),
    /** The user's own way back; a hook that returns true holds it. */
    onBack: on('back') as (hook: () => boolean | void) => void,
    /** Something lies over the page now, and his next way back closes it. Returns what to call when it is gone. */
    covered(close: () => unknown) {
      const hold = () => {
        close()
        return true
      }
      page.hooks.back.add(hold)
      return () => void page.hooks.back.delete(hold)
    },
    onTitleButton: on('titleButton'),
    /** The person taps the tab that is open. It shows a loading mark until the hook's promise settles. */
    onTabTap: on('tabTap'),
    navigateTo: whileOnTop(navigation.navigateTo),
    redirectTo: whileOnTop(navigation.redirectTo),
    switchTab: whileOnTop(navigation.switchTab),
    reLaunch: whileOnTop(navigation.reLaunch),
    goSkip: whileOnTop(navigation.goSkip),
    userBack: whileOnTop(navigation.userBack),
    /** Closes the page, also when another one lies over it by now. */
    navigateBack: (delta?: number) => navigation.navigateBack(delta, page),
    /** Asks the person. A page that he has left asks nothing, and takes it for a no. */
    confirmDialog: async (options: dialogs.DialogOptions) => isOnTop() && dialogs.confirmDialog(options),
    /** Lets him choose; a page that he has left gets no choice. */
    chooseDialog: async (options: dialogs.Choice) => (isOnTop() ? dialogs.chooseDialog(options) : undefined),
    /** Tells the person something that wants a confirmation. */
    alertDialog: async (content: string, title?: string) => isOnTop() && dialogs.alertDialog(content, title),
    /** What of the page got lost, and the part that stands in for it. */
    state: page as Pick<OpenPage, 'loss' | 'waiting'>,
    /** Loads more of the page for who only looks around: what gets lost is said in the page. */
    loadPart: (load: () => Promise<unknown>) => runHook(page, load),
    /** Runs again what the page does when it is shown. */
    loadAgain: () => runHooks(page, 'show'),
    isTab: !!page.row.isTabBar,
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
    showWindow: (id: string) => void (page.windows[id] = true),
    hideWindow: (id: string) => void (page.windows[id] = false),
    /** Timers that end with the page. Each returns its own stop. */
    after(ms: number, run: () => unknown) {
      const timer = setTimeout(run, ms)
      timers.add(timer)
      return () => clearTimeout(timer)
    },
    every(ms: number, run: () => unknown) {
      const timer = setInterval(run, ms)
      timers.add(timer)
      return () => clearInterval(timer)
    },
  }
}
