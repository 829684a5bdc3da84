/** A failure of a phone facility; callers tell by the reason what to say. */
export class PhoneError extends Error {
  constructor(
    /** 'noLocation': the phone's location is off, without which it finds nothing. 'silent': see `untilReturn`. */
    readonly reason: 'cancelled' | 'refused' | 'off' | 'noLocation' | 'unavailable' | 'failed' | 'silent',
    message: string = reason,
  ) {
    super(message)
  }
}
