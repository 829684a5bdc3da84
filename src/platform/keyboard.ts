/**
 * Tells how much of the page's foot the keyboard covers, in pixels; nothing where the web view itself shrinks.
 * Returns its own end.
 */
export function onKeyboard(tell: (height: number) => void) {
  const seen = window.visualViewport
  if (!seen) return () => {}
  const measure = () => {
    const height = innerHeight - seen.height - seen.offsetTop
    // a browser's own bars come and go by less
    tell(seen.scale > 1 || height < 100 ? 0 : Math.round(height))
  }
  seen.addEventListener('resize', measure)
  seen.addEventListener('scroll', measure)
  return () => {
    seen.removeEventListener('resize', measure)
    seen.removeEventListener('scroll', measure)
  }
}
