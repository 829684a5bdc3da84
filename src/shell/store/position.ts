import { personal } from './personal'

/** What all of local life counts from: where the phone is, or the middle of the city that the person has chosen. */
interface Position {
  longitude: number
  latitude: number
  /** Undefined until somebody has asked for it, and '' where nobody knows it. */
  city?: string
}
/** Undefined as long as nobody knows. */
export const position = personal<Position | undefined>(() => undefined)
