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
  /** Near the screen, but not on it yet: one is drawn per frame, so that no frame is late for all of them. */
  const waiting = new Map<Element, number>()
  let isDrawing = false
  function drawNext() {
    const [next] = waiting
    isDrawing = !!next
    if (!next) return
    const [box, height] = next
    waiting.delete(box)
    hold(() => boxes.get(box)!(true, height))
    requestAnimationFrame(drawNext)
  }

  const observer = new IntersectionObserver(
    entries => {
      hold(() => {
        for (const { target, isIntersecting, boundingClientRect } of entries) {
          const { height } = boundingClientRect
          // a hidden list, as on a page under another one, has no height and stays as it is
          if (!height) continue
          waiting.delete(target)
          if (isIntersecting && !isSeen(boundingClientRect)) waiting.set(target, height)
          // what somebody types in stays
          else if (isIntersecting || !target.contains(document.activeElement))
            boxes.get(target)?.(isIntersecting, height)
        }
      })
      if (!isDrawing) requestAnimationFrame(drawNext)
      isDrawing = true
    },
    { root: scroller, rootMargin: `${AHEAD}px 0px` },
  )
  function isSeen({ top, bottom }: DOMRectReadOnly) {
    const screen = scroller.getBoundingClientRect()
    return bottom > screen.top && top < screen.bottom
  }

  /** Keeps the first row on the screen in its place while Vue draws a change. */
  function hold(change: () => void) {
    // whoever stands at the beginning sees what comes there; elsewhere most browsers do it by themselves, Safari doesn't
    if (!scroller.scrollTop || getComputedStyle(scroller).overflowAnchor === 'auto') return change()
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
    /** With `isDrawn` its rows are there already. Otherwise those on the screen don't wait for the observer. */
    add(box: Element, tell: Tell, isDrawn: boolean) {
      boxes.set(box, tell)
      observer.observe(box)
      if (isDrawn) return
      const place = box.getBoundingClientRect()
      if (place.height && isSeen(place)) tell(true, place.height)
    },
    remove(box: Element) {
      boxes.delete(box)
      waiting.delete(box)
      observer.unobserve(box)
    },
  }
}
