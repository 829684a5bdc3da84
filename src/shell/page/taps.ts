const SOON = 500
const NEAR = 25

let last: { at: number; detail: number; x: number; y: number; on: Element | null } | undefined
/** The control that received the last tap, or the page where there was none. */
export const lastTapped = () => last?.on
const hitBy = ({ target }: MouseEvent) =>
  target instanceof Element
    ? (target.closest('[role=radiogroup]') ??
      target.closest('a, button, label, input, textarea, [role], [tabindex], main'))
    : null

/** Commands and switches: a quick server has answered the first tap of a double tap before the second. */
const ONCE = '.van-button, [aria-pressed]'
/**
 * Ignores the second tap of a double tap on those, and when it hits another control than the first one. The first tap may
 * have moved something else under the finger: another page, the next row, what lay under a dialog.
 */
export function ignoreStrayTaps() {
  function check(event: MouseEvent) {
    const { timeStamp: at, clientX: x, clientY: y, detail } = event
    // clicks by keyboard have no detail, and a label forwards its click to its field with the same time
    if (!detail || (at === last?.at && detail === last.detail)) return
    // `detail` counts clicks reliably for a mouse only
    const isFirst = (event as PointerEvent).pointerType === 'mouse' && detail === 1
    const isSecond = !!last && !isFirst && at - last.at < SOON && Math.hypot(x - last.x, y - last.y) < NEAR
    const on = hitBy(event)
    const isMeant = !isSecond || (on === last!.on && !on?.matches(ONCE))
    if (isMeant) return void (last = { at, detail, x, y, on })
    event.stopPropagation()
    event.preventDefault()
  }
  addEventListener('click', check, true)
}
