/**
 * Between the app and a frame in which it shows a web page. Some ways over the web end on a page of our own web
 * build, and that tells the app around it what it was opened with.
 */
interface Return {
  returned?: Record<string, string>
}

/** The page's side. Returns false when the page isn't framed by the app. */
export function tellAppOfReturn(query: Record<string, string>) {
  if (parent === self) return false
  parent.postMessage({ returned: query } satisfies Return, location.origin)
  return true
}

/** The app's side: receives messages from one origin in one frame only. Returns the function that stops it. */
export function onReturn(frame: HTMLIFrameElement, origin: string, returned: (query: Record<string, string>) => void) {
  function listen({ source, origin: from, data }: MessageEvent<Return | null>) {
    if (source === frame.contentWindow && from === origin && data?.returned) returned({ ...data.returned })
  }
  addEventListener('message', listen)
  return () => removeEventListener('message', listen)
}
