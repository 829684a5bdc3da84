/**
 * The phone's synchronous key-value storage. A value keeps its type; a missing key reads as ''.
 * Keys are shared with earlier versions of the app, so a text that is no JSON is taken as it stands.
 */
export const storage = {
  get<T = string>(key: string): T | '' {
    const text = localStorage.getItem(key)
    if (text === null) return ''
    try {
      return JSON.parse(text)
    } catch {
      return text as T
    }
  },
  set(key: string, value: unknown) {
    if (value === undefined) return localStorage.removeItem(key)
    try {
      localStorage.setItem(key, JSON.stringify(value))
    } catch {
      // storage is full: the value is lost as it would be on a phone, the page goes on
    }
  },
  remove(...keys: string[]) {
    for (const key of keys) localStorage.removeItem(key)
  },
  clear: () => localStorage.clear(),
}
