import { reactive, shallowReactive } from 'vue'
import type { Point } from '@/platform/location'
import type { PickedFile } from '@/platform/media'
import { hasEmoji, required } from '@/shell/text/checks'
import { useForm } from '@/shell/text/form'
import { dateOf } from '@/shell/text/text'
import type { Payee } from '../payee/payee'
import { type Category, OFFLINE, PLATFORM, type StoreApplication } from './application'

const fields = {
  ShopName: [required('请输入店铺名称')],
  category: [required('请选择店铺分类')],
  InviterPhone: [],
  /** The platform's share of the profit in percent, for each type of store. */
  platformShare: [],
  offlineShare: [],
  RegisteredCountry: [required('请输入注册国家')],
  CompanyName: [required('请输入公司名称')],
  BusinessTerm: [required('请选择营业期限')],
  businessLicense: [required('请输入统一社会信用代码')],
  region: [required('请选择店铺经营地址')],
  ShopAddress: [required('请选择店铺位置')],
}
type Texts = Record<keyof typeof fields, string>

/** Bao'an in Shenzhen, until the phone is located. */
const PLACE: Point = { longitude: 113.8831, latitude: 22.5553 }
/** The platform's share of a partner factory's profit, in percent. */
const FACTORY_SHARE = '20'

/** The state of the application form. */
export function useDraft() {
  const { values: texts, faults, check } = useForm(fields, { RegisteredCountry: '中国' })
  const choices = reactive({
    ShopId: '' as StoreApplication['ShopId'],
    ShopType: PLATFORM,
    ShopCategory: '' as Category['CategoryID'],
    isFactory: false,
    codes: { Province: '440000', City: '440300', Village: '440306' },
    place: PLACE,
    payee: { kind: '', card: '' } as Payee,
  })
  /** Photos that were picked on this page. The server keeps the others. */
  const photos = shallowReactive<Partial<Record<'licence' | 'portrait' | 'front', PickedFile>>>({})
  /** The share of the stored application. */
  let agreedShare = ''
  function setFactory(isFactory: boolean) {
    choices.isFactory = isFactory
    texts.platformShare = isFactory ? FACTORY_SHARE : agreedShare
  }

  return {
    texts,
    faults,
    choices,
    photos,
    /** Fills the form with the stored application. */
    fill(stored: StoreApplication) {
      const { ShopType, Profits, ShopAddress, BusinessLicense } = stored
      const { ShopName, InviterPhone, CompanyName, BusinessTerm, Region: region } = stored
      Object.assign(texts, { ShopName, InviterPhone, CompanyName, BusinessTerm, region })
      // the field is read-only, so a missing country couldn't be typed
      texts.RegisteredCountry = stored.RegisteredCountry || texts.RegisteredCountry
      texts.businessLicense = BusinessLicense
      texts.ShopAddress = ShopAddress === 'null' ? '' : ShopAddress
      texts[ShopType === OFFLINE ? 'offlineShare' : 'platformShare'] = Profits
      if (ShopType !== OFFLINE) agreedShare = Profits
      const { Province, City, Village, ShopLongitude: longitude, ShopLatitude: latitude } = stored
      choices.ShopId = stored.ShopId
      choices.ShopType = ShopType === OFFLINE ? OFFLINE : PLATFORM
      choices.isFactory = ShopType !== OFFLINE && stored.IsCooperation
      if (Province) choices.codes = { Province, City, Village }
      // without its codes the region has to be chosen again
      else texts.region = ''
      if (longitude && latitude) choices.place = { longitude, latitude }
      const kind = stored.withdrawalAccountType || stored.WithdrawalAccountType
      choices.payee = { kind, card: stored.WithdrawalAccountNum }
    },
    setFactory,
    /** Clears the category, since each type has its own. */
    setType(ShopType: number) {
      choices.ShopType = ShopType
      if (ShopType === OFFLINE && choices.isFactory) setFactory(false)
      choices.ShopCategory = texts.category = ''
    },
    setCategory({ CategoryID, CategoryName }: Category) {
      choices.ShopCategory = CategoryID
      texts.category = CategoryName
    },
    /** Validates the fields of this type of store. */
    isComplete() {
      const names = Object.keys(fields) as (keyof Texts)[]
      return check(...names.filter(name => name !== 'ShopAddress' || choices.ShopType === OFFLINE))
    },
  }
}
export type Draft = ReturnType<typeof useDraft>

/** Why the server would refuse the texts, '' when it wouldn't. */
export function faultInTexts({ ShopName, CompanyName, businessLicense }: Texts) {
  if (hasEmoji(ShopName)) return '店铺名称不能输入特殊字符'
  if (hasEmoji(CompanyName)) return '公司名称不能输入特殊字符'
  return hasEmoji(businessLicense) ? '信用代码不能输入特殊字符' : ''
}

/** The fields and files of the request. An empty text makes the server keep the picture that it has. */
export function sentApplication({ texts, choices, photos }: Pick<Draft, 'texts' | 'choices' | 'photos'>) {
  const { ShopId, ShopType, ShopCategory, isFactory, codes, place, payee } = choices
  const isOffline = ShopType === OFFLINE
  const files: Record<string, PickedFile> = {}
  const kept: Record<string, string> = {}
  if (photos.licence) files.businessLicenseImageUrl = photos.licence
  else kept.businessLicenseImageUrl = ''
  if (photos.front && isOffline) files.ShopFacade = photos.front
  else kept.ShopFacadeUrl = ''
  if (photos.portrait) files.ShopPortraitImageUrl = photos.portrait
  else kept.ShopPortraitImageUrl = ''

  const fields = {
    ShopCategory,
    InviterPhone: texts.InviterPhone,
    ShopName: texts.ShopName,
    withdrawalAccountType: payee.kind,
    WithdrawalAccountNum: payee.card,
    ShopLongitude: place.longitude,
    ShopLatitude: place.latitude,
    IsCooperation: isFactory ? 1 : 0,
    ...codes,
    ShopAddress: texts.ShopAddress,
    businessLicense: texts.businessLicense,
    ShopType,
    RegisteredCountry: texts.RegisteredCountry,
    CompanyName: texts.CompanyName,
    BusinessTerm: texts.BusinessTerm,
    Profits: isOffline ? texts.offlineShare : texts.platformShare,
    ShopId,
    ...kept,
  }
  return { fields, files }
}

/** The first and the last day of a business licence. */
export type Term = [from: string, to: string]
export const termText = ([from, to]: Term) => `${from} 至 ${to}`
/** Parses a term; a text without dates gives the default one. */
export function termOf(text: string): Term {
  const [from = '2010-01-01', to = '2029-12-31'] = text.match(/\d{4}-\d{2}-\d{2}/g) ?? []
  return [from, to]
}
/** On its last day a licence counts as expired already. */
export const isOver = ([, to]: Term) => to <= dateOf(Date.now())
