import { defineStore } from 'pinia'
import { storage } from '@/platform/storage'
import { TRIP_STATIC_URL } from '../settings'

type Row = Record<string, any>

// Records are kept as URI-encoded JSON text, the form that earlier versions of the app left in storage.
function load(key: string): Row {
  try {
    return JSON.parse(decodeURIComponent(storage.get(key))) ?? {}
  } catch {
    return {}
  }
}
const save = (key: string, value: unknown) => storage.set(key, encodeURIComponent(JSON.stringify(value)))
const isFilled = (record?: Row) => !!record && Object.keys(record).length > 0

/**
 * The sign-in state of the rental side. Its two generations of screens keep one each, with the same fields
 * and mostly the same storage keys, so that what the one stored last is what both find at the next start.
 */
const riderSession = (id: 'trip' | 'trips', tokenKey: string, storedToken: () => string) =>
  defineStore(id, {
    state: () => ({
      token: storedToken(),
      userInfo: load('user'),
      shopInfo: load('shop'),
      loginState: null as boolean | null,
      loginTime: null as number | null,
      groupState: null as boolean | null,
      playTime: storage.get<number>('playTime') || null,
      userPrice: load('userPrice') as Row | '',
      userLocation: null as Row | null,
      Cartime: storage.get<number>('carOpentime') as number | '' | Row,
      imgUrl: `${TRIP_STATIC_URL}/static/member/`,
    }),
    actions: {
      commitToken(token: string) {
        if (!token) return
        this.token = token
        storage.set(tokenKey, token)
      },
      commitUser(user: Row) {
        if (!isFilled(user)) return
        this.userInfo = user
        save('user', user)
      },
      commitShop(shop: Row) {
        if (!isFilled(shop)) return
        this.shopInfo = shop
        save('shop', shop)
      },
      commitUserPrice(price: Row) {
        if (!price) return
        this.userPrice = price
        save('userPrice', price)
      },
      commitplayTime(time: number) {
        if (!time) return
        this.playTime = time
        storage.set('playTime', time)
      },
      commitLoginStte(state: boolean) {
        this.loginState = state
      },
      commitLoginTime(time: number) {
        this.loginTime = time
      },
      commitGroup(isLeader: boolean) {
        this.groupState = isLeader
      },
      commitUserLocation(place: Row) {
        this.userLocation = place
      },
      /** Forgets the rider, in memory and in storage. */
      removeUser() {
        this.token = ''
        this.userInfo = {}
        this.shopInfo = {}
        this.userPrice = ''
        this.Cartime = {}
        this.loginState = this.loginTime = this.groupState = this.userLocation = null
        storage.remove(tokenKey, 'user', 'shop', 'userPrice', 'carOpentime')
        if (id === 'trips') storage.remove('trip_data')
      },
    },
  })

/** The older rental screens. */
export const useTrip = riderSession('trip', 'trip_token', () => storage.get('trip_token'))
/** The newer rental screens, signed in from the home tab. */
export const useTrips = riderSession('trips', 'token', () => (storage.get<Row>('trip_data') || ({} as Row)).token ?? '')
