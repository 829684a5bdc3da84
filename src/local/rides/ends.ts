import { storage } from '@/platform/storage'
import { personal } from '@/shell/store/personal'
import type { RidePlace } from './places'

/** Where the next ride begins, until the map closes. Unless the user has chosen it, it follows the phone's position. */
export const pickUp = personal<(RidePlace & { isChosen: boolean }) | undefined>(() => undefined)
/** Where it ends. */
export const destination = personal<RidePlace | undefined>(() => undefined)

/** Which of the two the address search looks for, as its address says it. */
export const PICK_UP = 1
export const DESTINATION = 2

const RECENT = 5
/** The last places, the newest first. */
export const recentPlaces = personal(() => storage.get<RidePlace[]>('address') || [])
function remember(place: RidePlace) {
  if (recentPlaces.value.some(({ address }) => address === place.address)) return
  recentPlaces.value = [place, ...recentPlaces.value].slice(0, RECENT)
  storage.set('address', recentPlaces.value)
}

export function startFrom(place: RidePlace, isChosen: boolean) {
  // positions of the phone would push out the places that the user has searched for
  if (isChosen || !pickUp.value) remember(place)
  pickUp.value = { ...place, isChosen }
}
export function goTo(place: RidePlace) {
  remember(place)
  destination.value = place
}
