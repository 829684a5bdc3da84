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
        for (const { target, isIntersecting, boundingClientRect } of entries)
          // a hidden list, as on a page under another one, has no height and stays as it is
          if (boundingClientRect.height) boxes.get(target)?.(isIntersecting, boundingClientRect.height)
      }),
    { root: scroller, rootMargin: `${AHEAD}px 0px` },
  )

  /** Keeps the first row on the screen in its place while Vue draws a change. Not every browser does so by itself. */
  function hold(change: () => void) {
    const { top } = scroller.getBoundingClientRect()
    const rows = Array.from(boxes.keys()).flatMap(box => Array.from(box.children))
    const seen = rows.map(row => ({ row, at: row.getBoundingClientRect().top })).filter(({ at }) => at >= top)
    change()
    // whoever stands at the beginning sees what comes there
    if (!seen.length || !scroller.scrollTop) return
    const { row, at } = seen.reduce((first, next) => (next.at < first.at ? next : first))
    void nextTick(() => {
      const moved = row.isConnected && row.getBoundingClientRect().top - at
      if (moved) scroller.scrollTop += moved
    })
  }

  return {
    hold,
    add(box: Element, tell: Tell) {
      boxes.set(box, tell)
      observer.observe(box)
      // what is on the screen from the start doesn't wait for the observer
      const { top, bottom, height } = box.getBoundingClientRect()
      const screen = scroller.getBoundingClientRect()
      if (height && bottom > screen.top && top < screen.bottom) tell(true, height)
    },
    remove(box: Element) {
      boxes.delete(box)
      observer.unobserve(box)
    },
  }
}
