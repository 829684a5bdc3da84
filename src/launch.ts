const frame = () => new Promise(requestAnimationFrame)

/** Waits until the launch screen is on the display; a hidden window displays nothing. */
async function launchScreen() {
  await document.querySelector<HTMLImageElement>('#launch img')!.decode()
  // the display follows the drawing by a few frames
  for (let count = 0; count < 4; count++) await frame()
}

// Starting the app keeps a slow phone busy for a while, and nothing is painted meanwhile.
const atMost = new Promise(resolve => setTimeout(resolve, 500))
void Promise.race([launchScreen(), atMost])
  .catch(() => {})
  .then(() => import('./main'))
