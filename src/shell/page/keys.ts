import { closeTopLayer } from './navigation'

const STOPS = 'a[href], button:not(:disabled), input:not(:disabled), textarea, [tabindex="0"]'
const isShown = (part: HTMLElement) => part.getClientRects().length > 0

/** The topmost open sheet or dialog. */
const topLayer = () =>
  [...document.querySelectorAll<HTMLElement>('.van-popup, [role="alertdialog"]')]
    .filter(layer => isShown(layer) && !layer.closest('.covered'))
    .pop()

/** Keyboard support: Escape closes sheets, Enter activates custom controls, Tab stays inside the open sheet. */
export function listenToKeys() {
  addEventListener('keydown', event => {
    const { key, target, shiftKey } = event
    if (key === 'Escape') closeTopLayer()
    const isMadeUp = target instanceof HTMLElement && target.matches('[role="link"], [role="button"]:not(button)')
    if (key === 'Enter' && isMadeUp) target.click()
    const layer = key === 'Tab' && topLayer()
    if (!layer) return
    const stops = [...layer.querySelectorAll<HTMLElement>(STOPS)].filter(isShown)
    const at = stops.indexOf(document.activeElement as HTMLElement)
    stops.at((shiftKey ? Math.max(at, 0) - 1 : at + 1) % stops.length)?.focus()
    event.preventDefault()
  })
}
