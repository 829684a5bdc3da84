/**
 * An end of the road that needs no telling any more. Pages don't catch it: code after the await doesn't run,
 * `finally` does, and `main.ts` keeps it out of the log.
 */
export class Handled extends Error {}

export const isHandled = (error: unknown) => error instanceof Handled

/**
 * No answer came, or none that can be read: whatever was asked for may have been done or not. Who catches it knows
 * what to do. Otherwise it is told where the road ends: in the page when the page was loading, else to the person
 * who asked for it.
 */
export class Lost extends Handled {
  constructor(
    message: string,
    /** The page that was on top when the question went out. */
    readonly page?: string,
    /** The server has answered, with a fault of its own, and is done with it. */
    readonly isAnswered = false,
  ) {
    super(message)
  }
}
/** What stands before a server answers so when it has waited for it long enough. */
export const isBusy = (status: number) => status === 504
export const isLost = (error: unknown): error is Lost => error instanceof Lost

/**
 * The server has said no, and why. That is told as a loss is: in the page when the page was loading, else in a short
 * notice. Pages catch it only where they have something better to do.
 */
export class Refused extends Lost {
  constructor(message: string, page?: string) {
    super(message, page, true)
  }
}
/** `call(...).catch(orNothing)`: what is refused isn't there, and nobody has to hear of it. */
export function orNothing(error: unknown): undefined {
  if (!(error instanceof Refused)) throw error
}
