import { ref } from 'vue'
import { isPhone } from './runtime'
import { storage } from './storage'

/** Set while the prompt waits for the user's answer. */
export const askingPrivacy = ref<() => void>()

/**
 * Resolves once the user has agreed that the app reads device data and position. Asked once on a phone;
 * a browser asks for each such thing by itself.
 */
export const privacyAgreed: Promise<void> = new Promise(resolve => {
  if (!isPhone || storage.get('privacyAgreed')) return resolve()
  askingPrivacy.value = () => {
    storage.set('privacyAgreed', true)
    askingPrivacy.value = undefined
    resolve()
  }
})
