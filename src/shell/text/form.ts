import { type Directive, reactive, watch } from 'vue'
import { type Check, faultOf } from './checks'

/**
 * The texts of a form with what is wrong at each. A field is tested whenever it changes, and when an action
 * needs it. What was typed stays after a refusal.
 */
export function useForm<Name extends string>(fields: Record<Name, Check[]>, start: Partial<Record<Name, string>> = {}) {
  const names = Object.keys(fields) as Name[]
  const empty = () => Object.fromEntries(names.map(name => [name, ''])) as Record<Name, string>
  const values = reactive({ ...empty(), ...start }) as Record<Name, string>
  const faults = reactive(empty()) as Record<Name, string>

  /** Tests some fields, or all; true when they pass. */
  function check(...wanted: Name[]) {
    for (const name of wanted.length ? wanted : names) faults[name] = faultOf(values[name], fields[name])
    return (wanted.length ? wanted : names).every(name => !faults[name])
  }
  let clearing = false
  for (const name of names)
    watch(
      () => values[name],
      () => clearing || check(name),
      { flush: 'sync' },
    )

  function clear() {
    clearing = true
    Object.assign(values, empty())
    Object.assign(faults, empty())
    clearing = false
  }
  return { values, faults, check, clear }
}

/** Keeps a field to so many digits. Pasted numbers come in groups and with +86, which go before the length is cut. */
export const digits = (most: number) => (text: string) => text.replace(/^\D*\+86|\D/g, '').slice(0, most)

/** Keeps a field to so many signs that aren't blanks, such as the number of an identity card. */
export const unspaced = (most: number) => (text: string) => text.replace(/\s/g, '').slice(0, most)

/** Limits what is typed into a `van-field`. Its own `maxlength` also cuts what the server has stored. */
export const vMost: Directive<HTMLElement, number> = {
  mounted(element, { value: most }) {
    element.querySelector<HTMLInputElement>('input, textarea')!.maxLength = most
  },
}

const cutBy = (format: typeof digits): Directive<HTMLElement, number> => ({
  created(element, { value: most }) {
    const cut = ({ target, isComposing }: InputEvent) => {
      // the blanks between the syllables of what is being composed
      if (isComposing) return
      const input = target as HTMLInputElement
      input.value = format(most)(input.value)
    }
    element.addEventListener('input', cut, true)
  },
})
/** The same for an `input`, or the one inside an element. They have to stand before the `v-model`. */
export const vDigits = cutBy(digits)
export const vUnspaced = cutBy(unspaced)
