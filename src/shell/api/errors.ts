/**
 * Ends an async function whose outcome the user knows already. Pages don't catch it: code after the await doesn't run,
 * `finally` does, and `main.ts` keeps it out of the log.
 */
export class Handled extends Error {}

export const isHandled = (error: unknown) => error instanceof Handled

/**
 * There was no valid response, so the request may have been carried out or not. When nobody catches it, it is shown:
 * in the page when that was loading, otherwise in a dialog.
 */
export class Lost extends Handled {
  constructor(
    message: string,
    /** The page that was on top when the request was sent. */
    readonly page?: string,
    /** The server has responded with an error, so it no longer works on the request. */
    readonly isAnswered = false,
  ) {
    super(message)
  }
}
/** Gateway timeout: the server behind it may still be working. */
export const isBusy = (status: number) => status === 504
export const isLost = (error: unknown): error is Lost => error instanceof Lost

/**
 * The server has refused the request, for the reason in `message`. When nobody catches it, it is shown: in the page when
 * that was loading, otherwise in a short notice.
 */
export class Refused extends Lost {
  constructor(message: string, page?: string) {
    super(message, page, true)
  }
}
/** `call(...).catch(orNothing)`: resolves with undefined when the server refuses, without telling the user. */
export function orNothing(error: unknown): undefined {
  if (!(error instanceof Refused)) throw error
}
