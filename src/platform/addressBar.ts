/** What the browser's history keeps beside each address: which open page it stands for, and its place. */
export interface HistoryEntry {
  page: string
  position: number
}

const text = (address: string) => `#/${address}`

/** The address after "#/", and the history with it. On a phone nobody sees it, and it works the same. */
export const addressBar = {
  address: () => decodeURI(location.hash.replace(/^#?\/*/, '')),
  /** Missing where a person typed the address, or followed a link from elsewhere. */
  entry: () => history.state as HistoryEntry | null,
  push: (address: string, entry: HistoryEntry) => history.pushState(entry, '', text(address)),
  replace: (address: string, entry: HistoryEntry) => history.replaceState(entry, '', text(address)),
  go: (delta: number) => history.go(delta),
  /** The person, or `go`, has moved through the history or changed the address. */
  onMove: (hook: () => void) => addEventListener('popstate', hook),
}
