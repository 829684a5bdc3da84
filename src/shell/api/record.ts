import { reactive } from 'vue'

// Servers omit fields, send null for a list, a number as text or a flag as a number. A record defines once which fields
// the app uses and how each is read. Its type follows from that:
//
//   export const Post = record({ Id: id, Text: text, Likes: number, Pictures: list(text) })
//   export type Post = Read<typeof Post>
//
//   const post = await call('Community/GetPost', { id }).then(Post)

export type Reader<Value = unknown> = (sent: unknown) => Value
export type Read<Made extends Reader> = NonNullable<ReturnType<Made>>

export const text: Reader<string> = sent => String(sent ?? '')
export const number: Reader<number> = sent => Number(sent) || 0
export const flag: Reader<boolean> = sent => Number(sent) === 1
/** A number or a text, sent back to the server as it came. */
export const id: Reader<string | number> = sent => (sent ?? '') as string | number
export type Id = ReturnType<typeof id>
/** Different calls may send the same id as a number or a text. */
export const isSame = (one: Id, other: Id) => String(one) === String(other)
/** A record that goes on as it came, with fields that the app doesn't read. */
export const whole: Reader<object | undefined> = sent => (sent && typeof sent === 'object' ? sent : undefined)
const isThere = (value: unknown) => value !== undefined && value !== null
/** Undefined when the server sends nothing. */
export const optional =
  <Value>(read: Reader<Value>): Reader<Value | undefined> =>
  sent =>
    isThere(sent) ? read(sent) : undefined

/**
 * Skips null rows; empty when there is no list. Where a page concludes something from a row that isn't in it, the list
 * is read as `optional` instead: `rows?.every(row => row.id !== id)` is only true when the server has sent one.
 */
export const list =
  <Row>(read: Reader<Row>) =>
  (sent: unknown) =>
    (Array.isArray(sent) ? sent : []).filter(isThere).map(read).filter(isThere) as NonNullable<Row>[]

/** One page of a list, with the total number of rows. */
export function paged<Row>(read: Reader<Row>) {
  const rows = list(read)
  return (sent: unknown) => ({ List: rows(Object(sent).List), TotalCount: number(Object(sent).TotalCount) })
}

/** Undefined when the server has no such record. Reactive, since pages update what they show. */
export const record =
  <Fields extends Record<string, Reader>>(fields: Fields) =>
  (sent: unknown) => {
    if (!sent || typeof sent !== 'object') return undefined
    const read = Object.entries(fields).map(([name, read]) => [name, read(sent[name as keyof typeof sent])])
    return reactive(Object.fromEntries(read)) as { [Name in keyof Fields]: ReturnType<Fields[Name]> }
  }

/** The record that an answer holds, undefined when it is anything else. */
export function recordIn(text: string) {
  try {
    const body = JSON.parse(text)
    return body && typeof body === 'object' ? body : undefined
  } catch {
    return undefined
  }
}
