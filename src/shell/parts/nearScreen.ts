import { nextTick } from 'vue'

/** How far from the screen rows are drawn already, in px: a fling on a slow phone must not outrun them. */
const AHEAD = 2000

/** Hears whether a box of rows is near the screen, and how high it is. */
type Tell = (isNear: boolean, height: number) => void
/** What the lists in one scrolling element share. */
export type Screen = ReturnType<typeof watchScreen>
const screens = new WeakMap<Element, Screen>()

/** The screen that a box is scrolled through: the page, or a part of it. */
export function screenOf(box: Element): Screen {
  const scroller = box.closest('.overflow-y-auto, .van-popup, .page')!
  const screen = screens.get(scroller) ?? watchScreen(scroller)
  screens.set(scroller, screen)
  return screen
}

function watchScreen(scroller: Element) {
  const boxes = new Map<Element, Tell>()
  const observer = new IntersectionObserver(
    entries =>
      hold(() => {
        for (const { target, isIntersecting, boundingClientRect } of entries) {
          const { height } = boundingClientRect
          // a hidden list, as on a page under another one, has no height and stays as it is
          if (height) boxes.get(target)?.(isIntersecting, height)
        }
      }),
    { root: scroller, rootMargin: `${AHEAD}px 0px` },
  )

  /** Keeps the first row on the screen in its place while Vue draws a change. */
  function hold(change: () => void) {
    // whoever stands at the beginning sees what comes there, and what scrolls from its end, by less than 0, keeps its place
    // from there; elsewhere most browsers do it by themselves, Safari doesn't
    if (scroller.scrollTop <= 0 || getComputedStyle(scroller).overflowAnchor === 'auto') return change()
    const { top } = scroller.getBoundingClientRect()
    let first: { row: Element; at: number } | undefined
    for (const box of boxes.keys())
      for (const row of box.children) {
        const at = row.getBoundingClientRect().top
        if (at >= top && at < (first?.at ?? Infinity)) first = { row, at }
      }
    change()
    void nextTick(() => {
      const moved = first?.row.isConnected && first.row.getBoundingClientRect().top - first.at
      if (moved) scroller.scrollTop += moved
    })
  }

  return {
    hold,
    /** With `isDrawn` its rows are there already. Otherwise those near the screen don't wait for the observer. */
    add(box: Element, tell: Tell, isDrawn: boolean) {
      boxes.set(box, tell)
      observer.observe(box)
      if (isDrawn) return
      const { top, bottom, height } = box.getBoundingClientRect()
      const screen = scroller.getBoundingClientRect()
      if (height && bottom > screen.top - AHEAD && top < screen.bottom + AHEAD) tell(true, height)
    },
    remove(box: Element) {
      boxes.delete(box)
      observer.unobserve(box)
    },
  }
}
