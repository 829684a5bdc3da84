import { http } from '@/platform/http'
import { privacyAgreed } from '@/platform/privacy'
import { storage } from '@/platform/storage'
import { IP_ECHO_URL } from '../settings'

async function askForAddress() {
  await privacyAgreed
  const { text } = await http({ url: `${IP_ECHO_URL}/cityjson?ie=utf-8`, method: 'POST' })
  const address = /\d{1,3}(\.\d{1,3}){3}/.exec(text)?.[0]
  if (address) storage.set('ClientUserIp', address)
}
let asking: Promise<void> | undefined
/** Looks up the phone's public IP address. Nothing waits for it; as long as it is unknown, the next request tries again. */
export const lookUpAddress = () =>
  void (asking ??= askForAddress()
    .catch(() => {})
    .finally(() => (asking = undefined)))
