const SOON = 500
const NEAR = 25

let last: { at: number; detail: number; x: number; y: number; on: Element | null } | undefined
/** The control, or the part of the page, that has taken the last tap. */
export const lastTapped = () => last?.on
const hitBy = ({ target }: MouseEvent) =>
  target instanceof Element ? target.closest('a, button, label, input, textarea, [role], [tabindex], main') : null

/**
 * Whoever taps twice means one thing, and by the second tap something else may have come under the finger: another
 * page, the next row, what lay under a dialog. So the second one counts only on what the first one has hit.
 */
export function ignoreStrayTaps() {
  function check(event: MouseEvent) {
    const { timeStamp: at, clientX: x, clientY: y, detail } = event
    // a key has clicked, or the label of a field passes its own click on
    if (!detail || (at === last?.at && detail === last.detail)) return
    // only a mouse counts its clicks as the person does
    const isFirst = (event as PointerEvent).pointerType === 'mouse' && detail === 1
    const isSecond = !!last && !isFirst && at - last.at < SOON && Math.hypot(x - last.x, y - last.y) < NEAR
    const on = hitBy(event)
    if (!isSecond || on === last!.on) return void (last = { at, detail, x, y, on })
    Object.assign(last!, { at, detail })
    event.stopPropagation()
    event.preventDefault()
  }
  addEventListener('click', check, true)
}
