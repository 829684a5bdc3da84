import { isPhone, platformName } from './runtime'

export interface PushMessage {
  title: string
  payload: unknown
}

/**
 * Registers for push messages. Resolves with the id of this installation. Where there is no push service, as in a
 * browser, it never resolves, and nobody waits for it.
 */
export async function startPush(onMessage: (message: PushMessage, tapped: boolean) => void): Promise<string> {
  // without the push service's own file in the native project, Android would end the app here
  if (!isPhone || !import.meta.env.VITE_PUSH) return new Promise(() => {})
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const message = (note: { title?: string; data?: { payload?: unknown } }) => ({
    title: note.title ?? '',
    payload: note.data?.payload ?? note.data,
  })
  await PushNotifications.addListener('pushNotificationReceived', note => onMessage(message(note), false))
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    onMessage(message(notification), true),
  )
  const id = new Promise<string>(resolve => {
    void PushNotifications.addListener('registration', token => resolve(token.value))
  })
  if ((await PushNotifications.requestPermissions()).receive === 'granted') await PushNotifications.register()
  return id
}

export async function notify(title: string, text: string, payload: unknown) {
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  const id = Date.now() % 2 ** 31
  await LocalNotifications.schedule({ notifications: [{ id, title, body: text, extra: { payload } }] })
}

/** Takes the number off the app's icon. The push service's own way there is open only once it has answered. */
export async function clearIconBadge() {
  if (platformName() !== 'ios') return
  const { LocalNotifications } = await import('@capacitor/local-notifications')
  await LocalNotifications.removeAllDeliveredNotifications()
}
