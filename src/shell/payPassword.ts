import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** Has to equal the server's. */
const SALT: string = import.meta.env.VITE_PAY_PASSWORD_SALT || 'LocalServicesPayPasswordSalt2026'

/** The one form in which a pay password leaves the page it was typed on; it is never stored. */
export const payPwdDigest = (digits: string) =>
  bytesToHex(sha1(utf8ToBytes(bytesToHex(md5(utf8ToBytes(digits + SALT)))))).toUpperCase()
