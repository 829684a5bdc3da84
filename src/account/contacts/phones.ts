import type { PhoneContact } from '@/platform/contacts'
import { personal } from '@/shell/store/personal'
import { mobileOf } from '@/shell/text/checks'

/** The mobile numbers of the phone's address book, as the page of matches looks them up. */
export const bookList = personal<ReturnType<typeof mobilesOf>>(() => [])

/** The mobile numbers of an address book, however they are written, each with the name that it stands under. */
export const mobilesOf = (contacts: PhoneContact[]) =>
  contacts.flatMap(({ name: displayName, phones }) =>
    phones
      .map(phone => mobileOf(phone.replace(/\D/g, '')))
      .filter(Boolean)
      .map(phone => ({ displayName, phone })),
  )
