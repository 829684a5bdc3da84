import { origin } from '@/platform/origin'

// Without an address of its own each server is the local service at the page's own origin. No address ends in "/"
// unless it says so.

/** The app API; calls go to its "/api/". */
export const $url = import.meta.env.VITE_BASE_URL || origin
/** The web build of the app, on which shared links open. */
export const $dnsurl = import.meta.env.VITE_BASE_DNS || origin
/** Before the relative path by which the server names a picture or video. */
export const $imgurl = `${import.meta.env.VITE_BASEIMG_URL || `${origin}/files`}/`
export const $socketurl = import.meta.env.VITE_SOCKET_URL || `${origin.replace(/^http/, 'ws')}/ws`
/** The app's page in an app market. */
export const $upurl = import.meta.env.VITE_BASE_UP || `${origin}/download?pkg=com.shuobei.app`
/** A service that answers with the caller's public address. */
export const IP_ECHO_URL = import.meta.env.VITE_IP_ECHO_URL || origin
/** Where map pictures come from, by zoom, column and row. */
export const MAP_TILES = import.meta.env.VITE_MAP_TILES || `${origin}/map/tiles/{z}/{x}/{y}.svg`
/** The rental side: its API and its static pictures. */
export const TRIP_URL = import.meta.env.VITE_TRIP_URL || `${origin}/trip-api`
export const TRIP_STATIC_URL = import.meta.env.VITE_TRIP_STATIC_URL || `${origin}/trip-static`
/** The same for what its older screens upload, and for their invitations. */
export const TRIP_OLDER_URL = import.meta.env.VITE_TRIP_OLDER_URL || TRIP_URL
/** The rental side's service for its members, which has the teaching videos. */
export const TRIP_MEMBER_URL = import.meta.env.VITE_TRIP_MEMBER_URL || `${origin}/trip-api`
/** The service of the cabinets in which batteries are swapped, ending in "/". */
export const CABINET_URL = `${import.meta.env.VITE_CABINET_URL || `${origin}/trip-api`}/`
/** Customer service of the rental side. */
export const TRIP_HOTLINE = import.meta.env.VITE_TRIP_HOTLINE || '400-800-0000'

/** What opens the ear of every battery's Bluetooth lock: three bytes as hexadecimal digits. */
export const LOCK_CODE = import.meta.env.VITE_LOCK_CODE || '000000'

/** WeChat mini programs: renting a power bank, and looking after power banks. */
export const POWER_BANK_ID = import.meta.env.VITE_POWER_BANK_ID || 'gh_power_bank'
export const POWER_BANK_ADMIN_ID = import.meta.env.VITE_POWER_BANK_ADMIN_ID || 'gh_power_bank_admin'
/** By this address servers name the partner for cinema tickets; each user gets an address of his own there. */
export const MOVIE_ENTRY_URL = import.meta.env.VITE_MOVIE_ENTRY_URL || `${origin}/services/movies`

/** The company that runs the app, as its contracts with merchants name it. */
export const COMPANY_NAME = import.meta.env.VITE_COMPANY_NAME || '朔贝乐科技有限公司'
/** Where merchants edit their store, on a computer. */
export const BACK_OFFICE_URL = import.meta.env.VITE_BACK_OFFICE_URL || `${origin}/services`

/** The operating company's line at the foot of the about page. */
export const RIGHTS_NOTICE = import.meta.env.VITE_RIGHTS_NOTICE || `${COMPANY_NAME} 版权所有`

/** The address of a file that comes with the app, in whatever folder that lies. */
export const ownFile = (path: string) => import.meta.env.BASE_URL + path

/** The full address of a picture, whether the server sends a path, an address or, for a code, the picture as Base64. */
export function pictureUrl(path?: string | null) {
  if (!path) return ''
  // as a JPEG and a PNG begin
  if (/^(\/9j\/|iVBOR)/.test(path)) return `data:image/png;base64,${path}`
  return /^(https?:|blob:|data:image|\.?\/)/.test(path) ? path.replace(/^\/\//, 'https://') : $imgurl + path
}
