import { computed, reactive } from 'vue'

/** Seconds of scrolling that earn the reward. */
const GOAL = 20
/** The counter stops after so many ms without scrolling. */
const PAUSE = 7000

/**
 * The browsing task: counts the seconds in which the user keeps scrolling, then claims the reward. `claim` resolves
 * with whether it was granted, `every` is the timer of the page.
 */
export function useBrowseTask(claim: () => Promise<boolean>, every: (ms: number, run: () => unknown) => () => void) {
  const state = reactive({ isOpen: true, hasBegun: false, seconds: 0, isRewarded: false })
  let lastScroll = 0
  let claimableFrom = 0
  let stopCounting: (() => void) | undefined

  async function count() {
    if (state.isOpen && state.seconds < GOAL && Date.now() - lastScroll < PAUSE) return void state.seconds++
    stopCounting!()
    stopCounting = undefined
    if (state.seconds < GOAL) return
    claimableFrom = Infinity
    try {
      state.isRewarded = await claim()
    } catch {
      // a lost claim is repeated, a refused one isn't
      claimableFrom = Date.now() + PAUSE
    }
  }

  return {
    state,
    text: computed(() => {
      if (state.isRewarded) return '奖励已发放'
      return state.hasBegun ? `${state.seconds}s` : '滑动浏览'
    }),
    percent: computed(() => Math.floor((state.seconds / GOAL) * 100)),
    scrolled() {
      lastScroll = Date.now()
      if (!state.isOpen || state.isRewarded || lastScroll < claimableFrom) return
      state.hasBegun = true
      stopCounting ??= every(1000, count)
    },
    close: () => void (state.isOpen = false),
  }
}
