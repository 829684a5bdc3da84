const isPlain = (address: string) => /^https?:\/\//i.test(address)

/**
 * The address that the web view shows: from its query, otherwise the one that a page has stored. It may be URI-encoded;
 * a plain one keeps its escapes.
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
