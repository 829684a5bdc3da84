/** What the browser's history keeps beside each address: which open page it stands for, and its place. */
export interface HistoryEntry {
  page: string
  position: number
}

const text = (address: string) => `#/${address}`

const entry = () => history.state as HistoryEntry | null

/** Steps inside an embedded web page stand in the same history, and have to be passed over. */
function go(delta: number) {
  const own = (window as { navigation?: Navigation }).navigation
  const there = own?.entries()[own.currentEntry!.index + delta]
  if (own && there) {
    const { committed, finished } = own.traverseTo(there.key)
    // a step that another one overtakes is no fault
    return void Promise.all([committed, finished]).catch(() => {})
  }
  const from = entry()?.page
  history.go(delta)
  // older browsers can't tell such steps apart: one that changed nothing here was one of them
  if (document.querySelector('iframe')) setTimeout(() => entry()?.page === from && go(delta), 400)
}

/** The address after "#/", and the history with it. On a phone nobody sees it, and it works the same. */
export const addressBar = {
  address: () => location.hash.replace(/^#?\/*/, ''),
  /** Missing where a person typed the address, or followed a link from elsewhere. */
  entry,
  push: (address: string, entry: HistoryEntry) => history.pushState(entry, '', text(address)),
  replace: (address: string, entry: HistoryEntry) => history.replaceState(entry, '', text(address)),
  go,
  /** The person, or `go`, has moved through the history or changed the address. */
  onMove: (hook: () => void) => addEventListener('popstate', hook),
}
