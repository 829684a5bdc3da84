import { usePage } from '@/shell/page/page'
import { personal } from '@/shell/store/personal'

/** A city as the server knows it. */
export interface Station {
  StationsName: string
  /** By this code all questions about flights name it. */
  StationsCode: string
  /** Its full pinyin. */
  StationsQuanPin: string
}

/** The two cities of the flight search. */
export const ticketCityStart = personal<Station | undefined>(() => undefined)
export const ticketCityEnd = personal<Station | undefined>(() => undefined)

/** Names a page after them. */
export function useRouteTitle() {
  const cities = [ticketCityStart.value, ticketCityEnd.value].map(city => city?.StationsName)
  if (cities.every(Boolean)) usePage().setTitle(cities.join('-'))
}
