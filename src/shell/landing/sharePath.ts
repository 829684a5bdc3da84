import type { QueryInput } from '../page/navigation'
import { base64, writeQuery } from '../text/text'

/** The address of a page within the web build, as a person shares it: it also names him by his phone number. */
export const sharePath = (path: string, query: QueryInput, phone: string) =>
  `${path}?${writeQuery({ ...query, fromShare: '1', phoneShare: base64(phone) })}`
