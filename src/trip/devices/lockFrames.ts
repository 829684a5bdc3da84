/** The words that a battery's lock understands: start, length, class, command, its id, data, check and end. */
const START = 0x68
const END = 0x16
const ID_BYTES = 5
const AROUND = 12

const PAIR = [0xee, 0x0f]
const SWITCH = [0xf0, 0xf1]
const READ = [0xf0, 0x40]

const xor = (bytes: number[]) => bytes.reduce((check, byte) => check ^ byte, 0)
/** Pairs of hexadecimal digits; what is none counts as 0. */
const hexBytes = (text: string, count: number) =>
  Array.from({ length: count }, (_, at) => parseInt(text.slice(2 * at, 2 * at + 2), 16) || 0)

function frame([kind, command]: number[], id: string, data: number[]) {
  const head = [START, data.length + AROUND, kind, command, ...hexBytes(id, ID_BYTES), data.length]
  const body = [...head, ...data]
  return [...body, xor(body), END]
}

/** `id` is what a lock's name holds behind its first four letters. */
export const idOf = (name: string) => name.slice(4)
/** `code` is three bytes as hexadecimal digits. */
export const pairFrame = (id: string, code: string) => frame(PAIR, id, [0x07, 0x01, ...hexBytes(code, 3)])
export const switchFrame = (id: string, open: boolean) => frame(SWITCH, id, [0x05, 0x01, open ? 1 : 2])
const BLOCK = 0x36
/** What the battery knows of itself comes in two blocks. */
export const readFrames = (id: string) => [0x00, BLOCK + 1].map(from => frame(READ, id, [0x02, from, BLOCK]))

/** The name of a lock holds the number of its battery. A longer one is another's, unless the digits stand before it. */
export const isLockOf = (name: string, number: string) =>
  !!number && name.includes('DUZ') && new RegExp(`${number.replace(/\W/g, '\\$&')}(?!\\d)`).test(name)

const LONG = 67
export const isDetail = (reply: number[]) => reply.length >= LONG
export const toHex = (bytes: number[]) => bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')

/** A lock that isn't there: it answers what a real one would, and says nothing to what it doesn't understand. */
export function simulatedLock(number: string) {
  return {
    name: `DUZ-1A2B3C4D5E${number}`,
    answer(bytes: number[]) {
      const [start, length, , command] = bytes
      const body = bytes.slice(0, -2)
      const isWhole = start === START && length === bytes.length && bytes.at(-1) === END && xor(body) === bytes.at(-2)
      if (!isWhole) return []
      return command === READ[1]
        ? [[...body, ...Array.from({ length: LONG - body.length - 1 }, (_, at) => at), END]]
        : [bytes]
    },
  }
}
