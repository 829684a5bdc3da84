/** What the maker of the batteries' locks has given them. */
export const maker = {
  /** Every lock has it in its name. */
  mark: 'DUZ',
  /** Where the lock's id begins in its name, as in "DUZ-1A2B3C4D5EBT6001". */
  idFrom: 4,
  /** What the ids hold under which a lock takes commands. */
  service: 'fee0',
  characteristic: 'fee1',
  /** The class and the number of each command. */
  pair: [0xee, 0x0f],
  switch: [0xf0, 0xf1],
  read: [0xf0, 0x40],
}

/** Frames of a battery's lock: start, length, class, command, the lock's id, length of the data, data, checksum and end. */
const START = 0x68
const END = 0x16
const ID_BYTES = 5
const AROUND = 12

const xor = (bytes: number[]) => bytes.reduce((check, byte) => check ^ byte, 0)
/** Parses pairs of hexadecimal digits; invalid ones count as 0. */
const hexBytes = (text: string, count: number) =>
  Array.from({ length: count }, (_, at) => parseInt(text.slice(2 * at, 2 * at + 2), 16) || 0)

function frame([kind, command]: number[], id: string, data: number[]) {
  const head = [START, data.length + AROUND, kind, command, ...hexBytes(id, ID_BYTES), data.length]
  const body = [...head, ...data]
  return [...body, xor(body), END]
}

export const idOf = (name: string) => name.slice(maker.idFrom)
/** `code` is three bytes as hexadecimal digits. */
export const pairFrame = (id: string, code: string) => frame(maker.pair, id, [0x07, 0x01, ...hexBytes(code, 3)])
export const switchFrame = (id: string, open: boolean) => frame(maker.switch, id, [0x05, 0x01, open ? 1 : 2])
const BLOCK = 0x36
/** The data of a battery are read in two blocks. */
export const readFrames = (id: string) => [0x00, BLOCK + 1].map(from => frame(maker.read, id, [0x02, from, BLOCK]))

/** The name of a lock contains the number of its battery, which no further digit may follow. */
export const isLockOf = (name: string, number: string) =>
  !!number && name.includes(maker.mark) && new RegExp(`${number.replace(/\W/g, '\\$&')}(?!\\d)`).test(name)

const LONG = 67
export const isDetail = (reply: number[]) => reply.length >= LONG
export const toHex = (bytes: number[]) => bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')

/**
 * A mock of a lock for the browser. It ignores what isn't a valid command to itself, as a real one does. What it knows is
 * written out here, so that a mistake above shows.
 */
export function simulatedLock(number: string) {
  const id = '1a2b3c4d5e'
  const read = 'f040'
  const commands = ['ee0f', 'f0f1', read]
  return {
    name: `DUZ-${id.toUpperCase()}${number}`,
    service: '0000fee0-0000-1000-8000-00805f9b34fb',
    characteristic: '0000fee1-0000-1000-8000-00805f9b34fb',
    answer(bytes: number[]) {
      const [start, length] = bytes
      const body = bytes.slice(0, -2)
      const isWhole = start === START && length === bytes.length && bytes.at(-1) === END && xor(body) === bytes.at(-2)
      const command = toHex(bytes.slice(2, 4))
      if (!isWhole || !commands.includes(command) || toHex(bytes.slice(4, 9)) !== id) return []
      return command === read
        ? [[...body, ...Array.from({ length: LONG - body.length - 1 }, (_, at) => at), END]]
        : [bytes]
    },
  }
}
