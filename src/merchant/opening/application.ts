import { complete } from '@/shell/api/answer'
import type { Page } from '@/shell/page/page'

/** Where an application for a store stands. */
export const NONE = -1
export const IN_REVIEW = 0
export const PASSED = 1
export const REFUSED = 2

/** A store of the mall, and a shop that people visit. */
export const PLATFORM = 1
export const OFFLINE = 2

/** An application as the server keeps it. Its pictures are full addresses. */
export interface StoreApplication {
  AuditStatus: number
  AuditRemark: string
  ShopId: string
  ShopName: string
  ShopType: number
  /** The `CategoryID`; some servers leave it out. */
  ShopCategory?: number | string | null
  InviterPhone: string
  IsCooperation: number
  Profits: string
  Contractor: string
  IDCardNO: string
  RegisteredCountry: string
  CompanyName: string
  BusinessLicense: string
  BusinessTerm: string
  BusinessLicenseImageUrl: string
  ShopPortraitImageUrl: string
  ShopFacade: string
  Province: string
  City: string
  Village: string
  Region: string
  ShopAddress: string
  ShopLatitude: number
  ShopLongitude: number
  withdrawalAccountType: string
  /** So some servers write it. */
  WithdrawalAccountType?: string
  WithdrawalAccountNum: string
}

/** Makes an application whole that the server may have left incomplete. */
export const readApplication = ({
  withdrawalAccountType,
  WithdrawalAccountType = '',
  ...application
}: StoreApplication) =>
  complete(
    { ...application, withdrawalAccountType: withdrawalAccountType ?? WithdrawalAccountType },
    {
      numbers: ['AuditStatus', 'ShopType', 'IsCooperation', 'ShopLatitude', 'ShopLongitude'],
      texts: [
        'AuditRemark',
        'ShopId',
        'ShopName',
        'InviterPhone',
        'Profits',
        'Contractor',
        'IDCardNO',
        'RegisteredCountry',
        'CompanyName',
        'BusinessLicense',
        'BusinessTerm',
        'BusinessLicenseImageUrl',
        'ShopPortraitImageUrl',
        'ShopFacade',
        'Province',
        'City',
        'Village',
        'Region',
        'ShopAddress',
        'withdrawalAccountType',
        'WithdrawalAccountNum',
      ],
    },
  )

export interface Category {
  CategoryID: number | string
  CategoryName: string
}
/** What leads to a store, each step a page. */
export const steps = ['实名认证', '填写资料', '公司审核']

/** The way back from each page of an application leads past the others, to the tab that it began on. */
export function leaveToMe({ onBack, switchTab }: Page) {
  onBack(() => {
    void switchTab('pages/pageTab/min')
    return true
  })
}
