import { id, type Read, record, text } from '@/shell/api/record'
import { usePage } from '@/shell/page/page'
import { personal } from '@/shell/store/personal'

/** A city as the server knows it. */
export const Station = record({
  StationsName: text,
  /** All calls about flights name the city by this code. */
  StationsCode: id,
  /** Its full pinyin. */
  StationsQuanPin: text,
})
export type Station = Read<typeof Station>

/** The two cities of the flight search. */
export const ticketCityStart = personal<Station | undefined>(() => undefined)
export const ticketCityEnd = personal<Station | undefined>(() => undefined)

/** Makes them the title of the page. */
export function useRouteTitle() {
  const cities = [ticketCityStart.value, ticketCityEnd.value].map(city => city?.StationsName)
  if (cities.every(Boolean)) usePage().setTitle(cities.join('-'))
}
