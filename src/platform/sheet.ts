import { reactive } from 'vue'

/** A small sheet on which the person chooses. */
export interface Sheet<T = unknown> {
  title: string
  text?: string
  /** The first is the main one, unless they are of one rank. */
  options: { text: string; value: T }[]
  isLevel?: boolean
  /** With a placeholder the sheet also takes a typed text, which the first option then answers with. */
  input?: string
}
interface OpenSheet extends Sheet {
  answer: (value: unknown, typed: string) => void
}

/** The open ones; SheetView shows the first. */
export const sheets = reactive<OpenSheet[]>([])

/**
 * Has the person choose on a sheet. Resolves with the picked value (and what was typed), or with undefined when the
 * sheet was closed.
 */
export const choose = <T>(sheet: Sheet<T>) =>
  new Promise<{ value: T | undefined; typed: string }>(resolve =>
    sheets.push({
      ...sheet,
      answer(value, typed) {
        sheets.shift()
        resolve({ value: value as T | undefined, typed })
      },
    }),
  )
