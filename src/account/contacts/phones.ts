import type { PhoneContact } from '@/platform/contacts'
import { isMobile } from '@/shell/checks'

/** A mobile number without what may stand before it, such as 86; '' for anything else. */
export function mobileOf(digits: string) {
  const mobile = digits.replace(/^(0|86|17951)/, '')
  return isMobile(mobile) ? mobile : ''
}

/** The mobile numbers of an address book, however they are written, each with the name that it stands under. */
export const mobilesOf = (contacts: PhoneContact[]) =>
  contacts.flatMap(({ name: displayName, phones }) =>
    phones
      .map(phone => mobileOf(phone.replace(/\D/g, '')))
      .filter(Boolean)
      .map(phone => ({ displayName, phone })),
  )
