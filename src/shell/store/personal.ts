import { type ShallowRef, shallowRef } from 'vue'

const all: (() => void)[] = []

/**
 * A value that one page leaves for another, in memory only. It is the signed-in person's: when he signs out, or
 * somebody else signs in, it starts afresh.
 */
export function personal<Value>(first: () => Value): ShallowRef<Value> {
  const value = shallowRef(first()) as ShallowRef<Value>
  all.push(() => void (value.value = first()))
  return value
}

export const forgetHandedOver = () => all.forEach(startAfresh => startAfresh())
