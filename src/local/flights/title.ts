import { usePage } from '@/shell/page/page'
import { useLocalSale } from '@/shell/store/localSale'

/** Names a page after the two cities of the search. */
export function useRouteTitle() {
  const { ticketCityStart, ticketCityEnd } = useLocalSale()
  const cities = [ticketCityStart.StationsName, ticketCityEnd.StationsName]
  if (cities.every(Boolean)) usePage().setTitle(cities.join('-'))
}
