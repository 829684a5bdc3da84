import { addAccount, perUser } from '../core/accounts.ts'
import { signedIn, type Controller } from '../core/call.ts'

/** A user's application for a store. */
export interface StoreApplication {
  /** -1 none, 0 in review, 1 passed, 2 rejected. */
  AuditStatus: -1 | 0 | 1 | 2
  ShopId: string
  ShopName: string
  /** In the clear here; it travels as Base64 of Base64. */
  idCard: string
  /** Closed by the platform, after too many wrong entries in the security check. */
  isDisabled: boolean
}
export const storeOf = perUser<StoreApplication>(() => ({
  AuditStatus: -1,
  ShopId: '',
  ShopName: '',
  idCard: '',
  isDisabled: false,
}))

// somebody who owns a store, to sign in as
Object.assign(storeOf(addAccount('13800000001', { UserName: '陈掌柜', hasProfile: true })), {
  AuditStatus: 1,
  ShopId: 's11',
  ShopName: '城市特卖仓',
  idCard: '440301198506121233',
})

const twice = (text: string) => Buffer.from(Buffer.from(text).toString('base64')).toString('base64')

export const stores: Controller = {
  'ApplyShop/GetApplyShop': signedIn(({ user }) => {
    const { idCard, isDisabled, ...store } = storeOf(user)
    return store.AuditStatus === -1 ? null : { ...store, IDCardNO: twice(idCard), ShopStat: !isDisabled }
  }),
}
