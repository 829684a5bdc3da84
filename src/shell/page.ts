import { inject, onMounted, onScopeDispose, type InjectionKey } from 'vue'
import type { HookKind, OpenPage } from './navigation'
import { topPage } from './navigation'

export const pageKey: InjectionKey<{ page: OpenPage; scroller: () => HTMLElement | undefined }> = Symbol('page')

/** What a screen knows of its page. Works in the page itself and in every component on it. */
export function usePage() {
  const { page, scroller } = inject(pageKey)!
  const on = (kind: HookKind) => (hook: () => unknown) => {
    page.hooks[kind].add(hook)
    onScopeDispose(() => page.hooks[kind].delete(hook))
  }
  const timers = new Set<ReturnType<typeof setInterval>>()
  onScopeDispose(() => timers.forEach(clearInterval))

  return {
    /** Every value is a text, or undefined when the address had none. */
    query: page.query as Record<string, string | undefined>,
    /** Runs now, and whenever the page is on top again, also when the app returns to the foreground. */
    onShow(hook: () => unknown) {
      on('show')(hook)
      if (topPage.value?.key === page.key) void hook()
    },
    onHide: on('hide'),
    /** Runs once the page has left the stack; the page under it is on top then. */
    onClose: on('close'),
    onBottom: on('bottom'),
    /** The pull-down mark stays until the hook's promise settles. */
    onPullDown: on('pullDown'),
    /** The user's own way back; a hook that returns true holds it. */
    onBack: on('back') as (hook: () => boolean | void) => void,
    onTitleButton: on('titleButton'),
    isTab: !!page.row.isTabBar,
    isOnTop: () => topPage.value?.key === page.key,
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
