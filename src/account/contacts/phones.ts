import type { PhoneContact } from '@/platform/contacts'
import { personal } from '@/shell/store/personal'
import { mobileOf } from '@/shell/text/checks'

/** The mobile numbers of the phone's address book, for the page of matches. */
export const bookList = personal<ReturnType<typeof mobilesOf>>(() => [])

/** All mobile numbers of an address book, in any notation, with the names of their contacts. */
export const mobilesOf = (contacts: PhoneContact[]) =>
  contacts.flatMap(({ name: displayName, phones }) =>
    phones
      .map(phone => mobileOf(phone.replace(/\D/g, '')))
      .filter(Boolean)
      .map(phone => ({ displayName, phone })),
  )
