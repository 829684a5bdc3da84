/**
 * Between the app and a web page shown inside it: a page of our own web build may ask the app to open one of
 * its pages in place of the one that holds the web page.
 */
interface PageRequest {
  replacePage?: unknown
  query?: object
}

/** The page's side. False when no app shows the page, so that nobody would answer. */
export function askAppForPage(path: string, query: object) {
  if (parent === self) return false
  parent.postMessage({ replacePage: path, query } satisfies PageRequest, '*')
  return true
}

/** The app's side: hears the pages of one origin in one frame, and nobody else. Returns its own end. */
export function onPageRequest(
  frame: HTMLIFrameElement,
  origin: string,
  open: (path: string, query: Record<string, string>) => void,
) {
  function listen({ source, origin: from, data }: MessageEvent<PageRequest | null>) {
    if (source !== frame.contentWindow || from !== origin || typeof data?.replacePage !== 'string') return
    open(data.replacePage, { ...data.query })
  }
  addEventListener('message', listen)
  return () => removeEventListener('message', listen)
}
