/**
 * An end of the road that the user was already told of, or that needs no telling. Pages don't catch it:
 * code after the await doesn't run, `finally` does, and `main.ts` keeps it out of the log.
 */
export class Handled extends Error {}

export const isHandled = (error: unknown) => error instanceof Handled
