import { reactive } from 'vue'

/**
 * What a phone does in another app or a system sheet, a browser can't do: pay with WeChat, sign in with
 * Apple. There a small sheet opens in its place, on which the person picks the outcome.
 */
export interface StandIn<T = unknown> {
  title: string
  text?: string
  options: { text: string; value: T }[]
  /** With a placeholder the sheet also takes a typed text, which the first option then answers with. */
  input?: string
  answer: (value: T | undefined, typed: string) => void
}

export const standIns = reactive<StandIn[]>([])

/** Resolves with the picked value (and what was typed), or with undefined when the sheet was closed. */
export function standIn<T>(sheet: Omit<StandIn<T>, 'answer'>): Promise<{ value: T | undefined; typed: string }> {
  return new Promise(resolve => {
    const entry = {
      ...sheet,
      answer: (value: T | undefined, typed: string) => {
        standIns.shift()
        resolve({ value, typed })
      },
    }
    standIns.push(entry as StandIn)
  })
}

/** A failure of a phone facility; callers tell by the reason what to say. */
export class PhoneError extends Error {
  constructor(
    readonly reason: 'cancelled' | 'refused' | 'off' | 'unavailable' | 'failed',
    message: string = reason,
  ) {
    super(message)
  }
}
