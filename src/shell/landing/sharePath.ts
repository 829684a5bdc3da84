import type { QueryInput } from '../page/navigation'
import { base64, writeQuery } from '../text/text'

/** The address of a page within the web build, as a person shares it: it also names him by his phone number. */
export function sharePath(path: string, query: QueryInput, phone: string) {
  const texts = Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String(value ?? '')]))
  return `${path}?${writeQuery({ ...texts, fromShare: '1', phoneShare: base64(phone) })}`
}
