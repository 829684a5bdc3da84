import type { PhoneContact } from '@/platform/contacts'
import { mobileOf } from '@/shell/text/checks'

/** The mobile numbers of an address book, however they are written, each with the name that it stands under. */
export const mobilesOf = (contacts: PhoneContact[]) =>
  contacts.flatMap(({ name: displayName, phones }) =>
    phones
      .map(phone => mobileOf(phone.replace(/\D/g, '')))
      .filter(Boolean)
      .map(phone => ({ displayName, phone })),
  )
