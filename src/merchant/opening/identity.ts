import { flag, number, record, text } from '@/shell/api/record'
import { hasEmoji, hasSpecial, isPassNumber } from '@/shell/text/checks'

const CARD = 1
const PASS = 2
/** Identity documents by `DocumentType`, with the length of their numbers. */
export const documents: Record<number, { name: string; length: number } | undefined> = {
  [CARD]: { name: '身份证', length: 18 },
  [PASS]: { name: '港，澳，台(通行证)', length: 9 },
}

const decoded = (base64: string) => new TextDecoder().decode(Uint8Array.from(atob(base64), char => char.charCodeAt(0)))
/** Reads what `encodedTwice` has written. */
export function documentNumber(sent: unknown) {
  try {
    return decoded(decoded(text(sent)))
  } catch {
    return ''
  }
}

/** The legal person of a store. */
export const Identity = record({
  Contractor: text,
  IDCardNO: documentNumber,
  DocumentType: sent => (documents[number(sent)] ? number(sent) : CARD),
  /** Verified, and read-only from then on. */
  IsAttest: flag,
  /** Paths of the photos of the document's front and back. */
  IDPhotoRight: text,
  IDPhotoOther: text,
})

/** The error message for a name and a document number, or ''. */
export function faultInIdentity(name: string, number: string, DocumentType: number) {
  if (DocumentType === PASS && !isPassNumber(number)) return '请输入正确的港澳通行证号！'
  if (hasSpecial(name)) return '姓名不能输入特殊字符'
  if (hasEmoji(name)) return '姓名不能输入表情包'
  if (!name) return '姓名不能为空'
  if (hasSpecial(number)) return '证件号不能输入特殊字符'
  return number ? '' : '证件号不能为空'
}
