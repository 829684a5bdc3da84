const LONG = 500
/** A finger is never quite still. */
const SLOP = 10

/** Listeners that tell a long press from a tap. An iPhone says nothing of one, other phones call it a wish for a menu. */
export function longPress(pressed: () => void) {
  let timer: ReturnType<typeof setTimeout>
  let isLong = false
  let from = { x: 0, y: 0 }
  const end = () => clearTimeout(timer)
  function press() {
    end()
    isLong = true
    pressed()
  }
  return {
    onPointerdown({ clientX: x, clientY: y }: PointerEvent) {
      end()
      isLong = false
      from = { x, y }
      timer = setTimeout(press, LONG)
    },
    onPointermove: ({ clientX, clientY }: PointerEvent) =>
      Math.hypot(clientX - from.x, clientY - from.y) > SLOP && end(),
    onPointerup: end,
    onPointercancel: end,
    onContextmenu(event: MouseEvent) {
      event.preventDefault()
      press()
    },
    // the finger that goes up after it has pressed taps nothing
    onClickCapture(event: MouseEvent) {
      if (isLong) event.stopPropagation()
      isLong = false
    },
  }
}
