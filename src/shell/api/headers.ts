import { storage } from '@/platform/storage'

const deviceKeys = ['ClientUserIp', 'VersionNumber', 'MobilePhoneModel', 'MobileSystemModel', 'GeTuiCid'] as const

/** What every call with a JSON body or a query tells of the phone and of its user. */
export const callHeaders = (Token: string): Record<string, string> => ({
  Token,
  'content-type': 'application/json;charset=UTF-8',
  ...Object.fromEntries(deviceKeys.map(key => [key, storage.get(key)])),
})
