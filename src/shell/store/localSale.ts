import { defineStore } from 'pinia'

export interface SaleLocation {
  longitude: number
  latitude: number
  city?: string
}

type AirportCity = { StationsName?: string; StationsCode?: string } & Record<string, unknown>

/** Where the user is, and the two cities of a flight search. Lives in memory only. */
export const useLocalSale = defineStore('localSale', {
  state: () => ({
    location: { city: '深圳', longitude: 0, latitude: 0 } as SaleLocation,
    ticketCityStart: {} as AirportCity,
    ticketCityEnd: {} as AirportCity,
  }),
  actions: {
    SET_CITY(city: string) {
      this.location.city = city
    },
    SET_LOCALTION(location: SaleLocation) {
      this.location = location
    },
    SET_TICKETCITYSTART(city: AirportCity) {
      this.ticketCityStart = city
    },
    SET_TICKETCITYEND(city: AirportCity) {
      this.ticketCityEnd = city
    },
  },
})
