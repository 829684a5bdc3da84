/** Frames of a battery's lock: start, length, class, command, the lock's id, length of the data, data, checksum and end. */
const START = 0x68
const END = 0x16
const ID_BYTES = 5
const AROUND = 12

const PAIR = [0xee, 0x0f]
const SWITCH = [0xf0, 0xf1]
const READ = [0xf0, 0x40]

const xor = (bytes: number[]) => bytes.reduce((check, byte) => check ^ byte, 0)
/** Parses pairs of hexadecimal digits; invalid ones count as 0. */
const hexBytes = (text: string, count: number) =>
  Array.from({ length: count }, (_, at) => parseInt(text.slice(2 * at, 2 * at + 2), 16) || 0)

function frame([kind, command]: number[], id: string, data: number[]) {
  const head = [START, data.length + AROUND, kind, command, ...hexBytes(id, ID_BYTES), data.length]
  const body = [...head, ...data]
  return [...body, xor(body), END]
}

/** The id of a lock follows the first four letters of its name. */
export const idOf = (name: string) => name.slice(4)
/** `code` is three bytes as hexadecimal digits. */
export const pairFrame = (id: string, code: string) => frame(PAIR, id, [0x07, 0x01, ...hexBytes(code, 3)])
export const switchFrame = (id: string, open: boolean) => frame(SWITCH, id, [0x05, 0x01, open ? 1 : 2])
const BLOCK = 0x36
/** The data of a battery are read in two blocks. */
export const readFrames = (id: string) => [0x00, BLOCK + 1].map(from => frame(READ, id, [0x02, from, BLOCK]))

/** The name of a lock contains the number of its battery, which no further digit may follow. */
export const isLockOf = (name: string, number: string) =>
  !!number && name.includes('DUZ') && new RegExp(`${number.replace(/\W/g, '\\$&')}(?!\\d)`).test(name)

const LONG = 67
export const isDetail = (reply: number[]) => reply.length >= LONG
export const toHex = (bytes: number[]) => bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')

/** A mock of a lock for the browser. It ignores invalid frames, as a real one does. */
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
