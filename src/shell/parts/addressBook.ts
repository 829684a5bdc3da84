import { readContacts } from '@/platform/contacts'
import { openSettings } from '@/platform/runtime'
import type { Page } from '../page/page'

/** Everybody in the phone's address book. Who keeps it from the app is shown the way to the setting, and nothing comes. */
export async function readAddressBook({ confirmDialog }: Page) {
  const contacts = await readContacts().catch(() => undefined)
  if (contacts) return contacts
  const content = 'APP通讯录权限没有开启，是否开启？'
  if (await confirmDialog({ title: '提示', content })) await openSettings('app')
}
