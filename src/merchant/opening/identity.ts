import { complete } from '@/shell/api/answer'
import { hasEmoji, hasSpecial, isPassNumber } from '@/shell/text/checks'

const CARD = 1
const PASS = 2
/** Papers by which the server knows a person, with the length of their numbers. */
export const documents: Record<number, { name: string; length: number } | undefined> = {
  [CARD]: { name: '身份证', length: 18 },
  [PASS]: { name: '港，澳，台(通行证)', length: 9 },
}

/** The legal person of a store. */
export interface Identity {
  Contractor: string
  /** See `documentNumber`. */
  IDCardNO: string
  DocumentType: number
  /** Verified, and from then on not to be changed. */
  IsAttest: boolean
  /** Photos of the front and the back of his card, by their paths. */
  IDPhotoRight: string
  IDPhotoOther: string
}

/** Makes a record whole that the server may have left incomplete. */
export function readIdentity(stored: Identity): Identity {
  const identity = complete(stored, {
    numbers: ['DocumentType'],
    texts: ['Contractor', 'IDCardNO', 'IDPhotoRight', 'IDPhotoOther'],
  })
  return documents[identity.DocumentType] ? identity : { ...identity, DocumentType: CARD }
}
export const newIdentity = (): Identity => ({
  Contractor: '',
  IDCardNO: '',
  DocumentType: CARD,
  IsAttest: false,
  IDPhotoRight: '',
  IDPhotoOther: '',
})

const decoded = (text: string) => new TextDecoder().decode(Uint8Array.from(atob(text), sign => sign.charCodeAt(0)))
/** Reads what `encodedTwice` has written. */
export function documentNumber(sent: string) {
  try {
    return decoded(decoded(sent))
  } catch {
    return ''
  }
}

/** What is wrong with a name and a number, '' when nothing is. */
export function faultInIdentity(name: string, number: string, DocumentType: number) {
  if (DocumentType === PASS && !isPassNumber(number)) return '请输入正确的港澳通行证号！'
  if (hasSpecial(name)) return '姓名不能输入特殊字符'
  if (hasEmoji(name)) return '姓名不能输入表情包'
  if (!name) return '姓名不能为空'
  if (hasSpecial(number)) return '证件号不能输入特殊字符'
  return number ? '' : '证件号不能为空'
}
