const LONG = 500
/** A press may move by so many pixels. */
const SLOP = 10

/** Listeners for a long press. Android reports it as `contextmenu`; iPhones report nothing, so a timer measures it. */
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
    // releasing a long press isn't a click
    onClickCapture(event: MouseEvent) {
      if (isLong) event.stopPropagation()
      isLong = false
    },
  }
}
