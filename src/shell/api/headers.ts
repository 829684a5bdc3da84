import { storage } from '@/platform/storage'

const deviceKeys = ['ClientUserIp', 'VersionNumber', 'MobilePhoneModel', 'MobileSystemModel', 'GeTuiCid'] as const

/** A header value travels as Latin text only; a phone's brand or model may be anything. */
const headerText = (value: string) => (/^[\x20-\x7e]*$/.test(value) ? value : encodeURIComponent(value))

/** What every call with a JSON body or a query tells of the phone and of its user. */
export const callHeaders = (Token: string): Record<string, string> => ({
  Token,
  'content-type': 'application/json;charset=UTF-8',
  ...Object.fromEntries(deviceKeys.map(key => [key, headerText(storage.get(key))])),
})
