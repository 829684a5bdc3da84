import { describe, expect, it } from 'vitest'
import type { PickedFile } from '@/platform/media'
import { isCreditCode } from '@/shell/text/checks'
import { encodedTwice } from '@/shell/text/text'
import { OFFLINE, PLATFORM, StoreApplication } from './application'
import { sentApplication, termOf, useDraft } from './draft'
import { documentNumber, faultInIdentity } from './identity'

describe('a credit code', () => {
  it.each([
    ['92440300MA5ECA1N7K', true],
    ['110101199001010', true],
    ['010101199001010', false],
    ['92440300MA5ECA1N7', false],
    ['92440300MA5ECA1N7k', false],
    ['92440300MA5ECA1N7O', false],
    ['9244030XMA5ECA1N7K', false],
  ])('%s: %s', (code, isGood) => expect(isCreditCode(code)).toBe(isGood))
})

describe('an identity is refused for', () => {
  it.each([
    ['nothing', '王小满', '44030419900101002X', 1, ''],
    ['an emoji in the name', '王小🌸满', '44030419900101002X', 1, '姓名不能输入表情包'],
    ['a sign in the name, before an empty number', '王@满', '', 1, '姓名不能输入特殊字符'],
    ['no name', '', '440304', 1, '姓名不能为空'],
    ['no number', '王小满', '', 1, '证件号不能为空'],
    ['nothing, with a pass', '王小满', 'H1234567', 2, ''],
    ['a pass with a small letter', '王小满', 'h1234567', 2, '请输入正确的港澳通行证号！'],
  ])('%s', (_, name, number, type, fault) => expect(faultInIdentity(name, number, type)).toBe(fault))
})

it('decodes a document number that was encoded twice', () => {
  expect(encodedTwice('44030419900101002X')).not.toContain('4403')
  expect(documentNumber(encodedTwice('H1234567(9)'))).toBe('H1234567(9)')
  expect(documentNumber('%')).toBe('')
})

const photo = { path: 'blob:1', name: '1.jpg', blob: new Blob() } as PickedFile
const stored = { AuditStatus: 2, ShopId: 's1', ShopType: PLATFORM, Profits: '8', ShopAddress: 'null' }
const refused = (more = {}) => {
  const draft = useDraft()
  draft.fill(StoreApplication({ ...stored, ...more })!)
  return draft
}

it('marks the pictures that the server should keep', () => {
  const draft = refused()
  Object.assign(draft.photos, { portrait: photo, front: photo })
  const { fields, files } = sentApplication(draft)
  expect(files).toEqual({ ShopPortraitImageUrl: photo })
  expect(fields).toMatchObject({ ShopId: 's1', ShopAddress: '', businessLicenseImageUrl: '', ShopFacadeUrl: '' })
  expect(fields).not.toHaveProperty('ShopPortraitImageUrl')
})

it('sets the share of a factory to 20 percent, and restores the agreed one without it', () => {
  const draft = refused()
  const share = () => {
    const { IsCooperation, Profits } = sentApplication(draft).fields
    return [IsCooperation, Profits]
  }
  draft.setFactory(true)
  expect(share()).toEqual([1, '20'])
  draft.setType(OFFLINE)
  expect(share()).toEqual([0, ''])
  draft.setType(PLATFORM)
  expect(share()).toEqual([0, '8'])
})

it('asks for another category and a place when the type of store changes', () => {
  const texts = { ShopName: '花房', CompanyName: '花房', BusinessLicense: '1', BusinessTerm: '1', Region: '1' }
  const draft = refused({ ...texts, Province: '1' })
  draft.setCategory({ CategoryID: 1, CategoryName: '花' })
  expect(draft.isComplete()).toBe(true)
  draft.setType(OFFLINE)
  expect(draft.isComplete()).toBe(false)
  expect([draft.faults.category, draft.faults.ShopAddress]).toEqual(['请选择店铺分类', '请选择店铺位置'])
})

it('asks for the region again that has come without its codes', () => {
  expect(refused({ Region: '广东省 深圳市 福田区' }).texts.region).toBe('')
})

it('parses the term of a licence from any text', () => {
  expect(termOf('2019-04-08~2039-04-07')).toEqual(['2019-04-08', '2039-04-07'])
  expect(termOf('长期')).toEqual(['2010-01-01', '2029-12-31'])
})
