/**
 * Ends an async function whose outcome the user knows already. Pages don't catch it: code after the await doesn't run,
 * `finally` does, and `main.ts` keeps it out of the log.
 */
export class Handled extends Error {}

/** The response was to somebody who has signed out, or in again, meanwhile. What he had sent may have been carried out. */
export class Unseen extends Handled {}

/** A request has failed: `Lost` or `Refused`. When nobody catches it, it is shown in the page while that is loading. */
export class Failed extends Handled {
  constructor(
    message: string,
    /** The page that was on top when the request was sent. */
    readonly page?: string,
  ) {
    super(message)
  }
}

/** There was no valid response, so the request may have been carried out or not. Otherwise shown in a dialog. */
export class Lost extends Failed {
  constructor(
    message: string,
    page?: string,
    /** The server has responded with an error, so it no longer works on the request. */
    readonly isAnswered = false,
  ) {
    super(message, page)
  }
}
/** Gateway timeout: the server behind it may still be working. */
export const isBusy = (status: number) => status === 504

/** The server has refused the request, for the reason in `message`. Otherwise shown in a short notice. */
export class Refused extends Failed {}

/** `call(...).catch(orNothing)`: resolves with undefined when the server refuses, without telling the user. */
export function orNothing(error: unknown): undefined {
  if (!(error instanceof Refused)) throw error
}
/** The same also without a valid response, for what the user can do without. */
export function orDoWithout(error: unknown): undefined {
  if (!(error instanceof Failed)) throw error
}
