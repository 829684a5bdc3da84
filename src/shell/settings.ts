import { origin } from '@/platform/runtime'

const env = import.meta.env

// Without an address of its own each server is the local service at the page's own origin.

/** The app API; calls go to its "/api/". */
export const $url: string = env.VITE_BASE_URL || origin
/** The web build of the app, on which shared links open. */
export const $dnsurl: string = env.VITE_BASE_DNS || origin
/** Pictures and videos that the server names by a relative path. */
export const $imgurl: string = env.VITE_BASEIMG_URL || `${origin}/files/`
export const $breurl: string = env.VITE_BREVIARY_URL || `${$imgurl}Thumbnail/`
export const $socketurl: string = env.VITE_SOCKET_URL || `${origin.replace(/^http/, 'ws')}/ws`
/** The app's page in an app market. */
export const $upurl: string = env.VITE_BASE_UP || `${origin}/download?pkg=com.shuobei.app`
/** A service that answers with the caller's public address. */
export const IP_ECHO_URL: string = env.VITE_IP_ECHO_URL || origin
/** Where map pictures come from, by zoom, column and row. */
export const MAP_TILES: string = env.VITE_MAP_TILES || `${origin}/map/tiles/{z}/{x}/{y}.svg`
/** The rental side: its API and its static pictures. */
export const TRIP_URL: string = env.VITE_TRIP_URL || `${origin}/trip-api`
export const TRIP_STATIC_URL: string = env.VITE_TRIP_STATIC_URL || `${origin}/trip-static`
/** The rental side's service for its members, which has the teaching videos. */
export const TRIP_MEMBER_URL: string = env.VITE_TRIP_MEMBER_URL || `${origin}/trip-api`
/** The service of the cabinets in which batteries are swapped, ending in "/". */
export const CABINET_URL: string = env.VITE_CABINET_URL || `${origin}/trip-api/`
/** Customer service of the rental side. */
export const TRIP_HOTLINE: string = env.VITE_TRIP_HOTLINE || '400-800-0000'

/** What opens the ear of every battery's Bluetooth lock: three bytes as hexadecimal digits. */
export const LOCK_CODE: string = env.VITE_LOCK_CODE || '000000'

/** WeChat mini programs: renting a power bank, and looking after power banks. */
export const POWER_BANK_ID: string = env.VITE_POWER_BANK_ID || 'gh_power_bank'
export const POWER_BANK_ADMIN_ID: string = env.VITE_POWER_BANK_ADMIN_ID || 'gh_power_bank_admin'
/** By this address servers name the partner for cinema tickets; each user gets an address of his own there. */
export const MOVIE_ENTRY_URL: string = env.VITE_MOVIE_ENTRY_URL || `${origin}/services/movies`

/** The operating company's line at the foot of the about page. */
export const RIGHTS_NOTICE: string = env.VITE_RIGHTS_NOTICE || '朔贝乐科技有限公司 版权所有'

/** The full address of a picture, whether the server names it by a path or by an address. */
export const pictureUrl = (path?: string | null) =>
  !path ? '' : /^(https?:|blob:|data:image|\/)/.test(path) ? path : $imgurl + path
