import { perUser } from '../core/accounts.ts'

/** A user's application for a store, and the store itself once it has passed. */
export interface StoreApplication {
  /** -1 none, 0 in review, 1 passed, 2 rejected. */
  AuditStatus: -1 | 0 | 1 | 2
  /** The reviewer's note. */
  AuditRemark: string
  ShopId: string
  ShopName: string
  /** 1 a store of the mall, 2 a shop that people visit. */
  ShopType: 1 | 2
  /** The `CategoryID` of one of its type's categories. */
  ShopCategory: number
  /** Pictures of the store, by path or address; the front is that of a shop that people visit. */
  ShopPortraitImageUrl: string
  ShopFacade: string
  InviterPhone: string
  /** 1 for a factory that works with the platform. */
  IsCooperation: 0 | 1
  /** The platform's share of the profit in percent, '' where nothing is agreed. */
  Profits: string

  /** The legal person and the document number, which the API encodes as Base64 applied twice. */
  Contractor: string
  idCard: string
  RegisteredCountry: string
  CompanyName: string
  /** The unified social credit code, and the picture of the business licence. */
  BusinessLicense: string
  BusinessLicenseImageUrl: string
  /** The term of the business licence, as the app writes it. */
  BusinessTerm: string

  /** Official numbers of province, city and district, and their names. */
  Province: string
  City: string
  Village: string
  Region: string
  /** '' for a store of the mall. */
  ShopAddress: string
  ShopLongitude: number
  ShopLatitude: number

  /** The account that receives its money: 1 Alipay, 2 WeChat, 3 the bank card of this `Id`, '' none chosen. */
  withdrawalAccountType: '' | 1 | 2 | 3
  WithdrawalAccountNum: string

  /** Closed after too many wrong entries in the security check. */
  isDisabled: boolean
}
export const storeOf = perUser<StoreApplication>(() => ({
  AuditStatus: -1,
  AuditRemark: '',
  ShopId: '',
  ShopName: '',
  ShopType: 1,
  ShopCategory: 0,
  ShopPortraitImageUrl: '',
  ShopFacade: '',
  InviterPhone: '',
  IsCooperation: 0,
  Profits: '',
  Contractor: '',
  idCard: '',
  RegisteredCountry: '中国',
  CompanyName: '',
  BusinessLicense: '',
  BusinessLicenseImageUrl: '',
  BusinessTerm: '',
  Province: '',
  City: '',
  Village: '',
  Region: '',
  ShopAddress: '',
  ShopLongitude: 0,
  ShopLatitude: 0,
  withdrawalAccountType: '',
  WithdrawalAccountNum: '',
  isDisabled: false,
}))

/** The legal person of a store. Read-only once the review has verified it. */
interface Identity {
  Contractor: string
  idCard: string
  /** 1 an identity card, 2 the pass of people from Hong Kong, Macao and Taiwan. */
  DocumentType: 1 | 2
  IsAttest: boolean
  /** Photos of the document's front and back. */
  IDPhotoRight: string
  IDPhotoOther: string
}
export const identityOf = perUser<Identity>(account => {
  const { Contractor, idCard, AuditStatus } = storeOf(account)
  return { Contractor, idCard, DocumentType: 1, IsAttest: AuditStatus === 1, IDPhotoRight: '', IDPhotoOther: '' }
})
