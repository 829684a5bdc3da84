import { flag, id, number, type Read, record, text } from '@/shell/api/record'
import type { Page } from '@/shell/page/page'
import { paths } from '@/shell/page/paths'
import { documentNumber } from './identity'

/** The states of a store application. */
export const NONE = -1
export const IN_REVIEW = 0
export const PASSED = 1
export const REFUSED = 2

/** The types of store: of the mall, or offline. */
export const PLATFORM = 1
export const OFFLINE = 2

/** An application as the server keeps it. Its pictures are full addresses. */
export const StoreApplication = record({
  AuditStatus: sent => number(sent ?? NONE),
  AuditRemark: text,
  ShopId: id,
  ShopName: text,
  ShopType: number,
  /** A `CategoryID` or its name; some servers leave it out. */
  ShopCategory: text,
  InviterPhone: text,
  IsCooperation: flag,
  Profits: text,
  Contractor: text,
  IDCardNO: documentNumber,
  RegisteredCountry: text,
  CompanyName: text,
  BusinessLicense: text,
  BusinessTerm: text,
  BusinessLicenseImageUrl: text,
  ShopPortraitImageUrl: text,
  ShopFacade: text,
  Province: text,
  City: text,
  Village: text,
  Region: text,
  ShopAddress: text,
  ShopLatitude: number,
  ShopLongitude: number,
  withdrawalAccountType: text,
  /** The same field as some servers write it. */
  WithdrawalAccountType: text,
  WithdrawalAccountNum: text,
})
export type StoreApplication = Read<typeof StoreApplication>

export const Category = record({ CategoryID: id, CategoryName: text })
export type Category = Read<typeof Category>

/** The steps of an application. Each is a page. */
export const steps = ['实名认证', '填写资料', '公司审核']

/** From every page of an application, back leads to the tab where it began. */
export function leaveToMe({ onBack, switchTab }: Page) {
  onBack(() => {
    void switchTab(paths.me)
    return true
  })
}
