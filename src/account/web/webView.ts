const isPlain = (address: string) => /^https?:\/\//i.test(address)

/**
 * The address that the web view shows: the one of its query before the one that a page left in the store.
 * Some openers hand it over URI-encoded; one that is plain already keeps its escapes.
 */
export function viewAddress(query = '', stored = '') {
  const address = query || stored
  if (isPlain(address)) return address
  try {
    return decodeURIComponent(address)
  } catch {
    return address
  }
}
