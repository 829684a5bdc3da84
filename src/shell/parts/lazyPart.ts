import { type Component, defineAsyncComponent } from 'vue'

/**
 * A part of the screen whose file comes when it is first shown. A lost one is asked for again, ever more rarely, and takes
 * nothing else away.
 */
export const lazyPart = <Part extends Component>(loader: () => Promise<{ default: Part }>) =>
  defineAsyncComponent<Part>({
    loader,
    onError(error, retry, _, attempts) {
      console.warn(error)
      setTimeout(retry, attempts * 1000)
    },
  })
