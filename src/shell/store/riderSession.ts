import { defineStore } from 'pinia'
import { storage } from '@/platform/storage'

type Row = Record<string, any>

/** A user of the app as the rental side knows him. Sums are in yuan. */
export interface Rider {
  id: number | string
  phone: string
  nickname: string
  avatar: string
  /** What he can spend: paid in, given, and bought with a member card. */
  wallet: number
  voucher: number
  member: number
  /** Held back for what he rents. */
  deposit: number
  discount: number
  /** The charging card. */
  energy: number
  /** Battery swaps left. */
  frequency: number
  integral: number
  integralFreeze: number
  /** The Alipay account on which he is settled. */
  openidZfb?: string
}

/** A shop that rents out e-bikes and batteries. */
export interface RentalShop {
  shopId: string | number
  shopName: string
  /** 1 own, 2 resident, 3 franchise. */
  shopType: number
  shopLogo?: string
  shopAddress: string
  shopUserPhone: string
  shopLatitude: string | number
  shopLongtitude: string | number
}

// Records are kept as URI-encoded JSON text, the form that earlier versions of the app left in storage.
function load(key: string): Row {
  try {
    return JSON.parse(decodeURIComponent(storage.get(key))) ?? {}
  } catch {
    return {}
  }
}
const save = (key: string, value: unknown) => storage.set(key, encodeURIComponent(JSON.stringify(value)))
const isFilled = (record?: object | null) => !!record && Object.keys(record).length > 0

/**
 * The sign-in state of the rental side. Its two generations of screens keep one each, with the same fields
 * and mostly the same storage keys, so that what the one stored last is what both find at the next start.
 */
const riderSession = (id: 'trip' | 'trips', tokenKey: string, storedToken: () => string) =>
  defineStore(id, {
    state: () => ({
      token: storedToken(),
      userInfo: load('user') as Partial<Rider>,
      shopInfo: load('shop') as Partial<RentalShop>,
      loginState: null as boolean | null,
      loginTime: null as number | null,
      groupState: null as boolean | null,
      playTime: storage.get<number>('playTime') || null,
      userPrice: load('userPrice') as Row | '',
      /** The city where the phone was found last. */
      userLocation: '',
      /** When the last command went to a rented e-bike, 0 for never. */
      Cartime: Number(storage.get('carOpentime')) || 0,
      /** How a battery's lock was last moved by Bluetooth: 1 opened, 2 closed, 0 not. */
      markbluenum: Number(storage.get('markbluenum')) || 0,
      /** The pile that charges for the rider, and what it takes for a start and a minute. */
      markchargePileNo: storage.get<string>('markchargePileNo') || '',
      markchargeprice: storage.get<string>('markchargeprice') || '',
      markchargestartingprice: storage.get<string>('markchargestartingprice') || '',
      /** The order that waits for its device, as JSON text. */
      order_Detail: storage.get<string>('order_Detail') || '',
    }),
    actions: {
      commitToken(token: string) {
        if (!token) return
        this.token = token
        storage.set(tokenKey, token)
        // the newer screens start with the token of this record
        const signIn = id === 'trips' && storage.get<Row>('trip_data')
        if (signIn) storage.set('trip_data', { ...signIn, token })
      },
      commitUser(user: Partial<Rider>) {
        if (!isFilled(user)) return
        this.userInfo = user
        save('user', user)
      },
      commitShop(shop: Partial<RentalShop>) {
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
      commitUserLocation(city: string) {
        this.userLocation = city
      },
      commitCartime(time: number) {
        this.Cartime = time
        storage.set('carOpentime', time)
      },
      setmarkbluenum(mark: number) {
        this.markbluenum = mark
        storage.set('markbluenum', mark)
      },
      setCharge(pile: string, price: string, startingPrice: string) {
        this.markchargePileNo = pile
        this.markchargeprice = price
        this.markchargestartingprice = startingPrice
        storage.set('markchargePileNo', pile)
        storage.set('markchargeprice', price)
        storage.set('markchargestartingprice', startingPrice)
      },
      setOrderDetail(order: string) {
        this.order_Detail = order
        storage.set('order_Detail', order)
      },
      /** Forgets the rider, in memory and in storage. */
      removeUser() {
        this.token = this.order_Detail = ''
        this.userInfo = {}
        this.shopInfo = {}
        this.userPrice = ''
        this.Cartime = this.markbluenum = 0
        this.markchargePileNo = this.markchargeprice = this.markchargestartingprice = ''
        this.loginState = this.loginTime = this.groupState = null
        storage.remove(tokenKey, 'user', 'shop', 'userPrice', 'order_Detail', 'paidFor', 'openTopUp')
        storage.remove('carOpentime', 'batteryTime', 'markbluenum', 'cabinetSwap')
        storage.remove('markchargePileNo', 'markchargeprice', 'markchargestartingprice')
        if (id === 'trips') storage.remove('trip_data')
      },
    },
  })

/** The older rental screens. */
export const useTrip = riderSession('trip', 'trip_token', () => storage.get('trip_token'))
/** The newer rental screens, signed in from the home tab. */
export const useTrips = riderSession('trips', 'token', () => (storage.get<Row>('trip_data') || ({} as Row)).token ?? '')
