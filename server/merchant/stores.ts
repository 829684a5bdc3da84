/*
 * Handles applications for a store, from proving one's identity through the form to the verdict.
 * The identity is saved first, and `apply` copies it into the application and sets the status to
 * 0. `auditActs` then settles it, called from the admin page or by `passLater`, and writes the
 * result to both the store and the identity. A rejected application is sent again through the
 * update actions, while one that is in review or passed is refused.
 */
import { areaList } from '@vant/area-data'
import { isCreditCode, isPassNumber } from '../../src/shell/text/checks.ts'
import { encodedTwice } from '../../src/shell/text/text.ts'
import { bankCardsOf } from '../account/bankCardModel.ts'
import { countGuest, TaskKind } from '../account/partnerModel.ts'
import { type Account, accountByPhone, accounts } from '../core/accounts.ts'
import { addAdminGroup, passLater } from '../core/admin.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { storePaper } from '../core/files.ts'
import { identityOf, type StoreApplication, storeOf } from './storeModel.ts'

/**
 * Lets through -1 and 2, so those who have never applied or were rejected.
 */
const refuseSecond = (user: Account) =>
  [0, 1].includes(storeOf(user).AuditStatus) && refuse('您的申请已提交，请勿重复提交')

/** Stores the photos of a form. An empty text instead of a file keeps the stored photo. */
async function photosIn(call: SignedInCall, ...names: string[]) {
  // Holds just the names that came with a file, so callers can spread it or use `??` to keep what
  // is stored.
  const photos: Record<string, string> = {}
  for (const name of names) if (call.get(name) instanceof File) photos[name] = await storePaper(call.get(name))
  return photos
}

/**
 * Indexed by `DocumentType`. An identity card has 17 digits followed by a digit or X.
 */
const isNumber = { 1: (text: string) => /^\d{17}[\dXx]$/.test(text), 2: isPassNumber }
const saveIdentity = (isNew: boolean) =>
  signedIn(async call => {
    // Awaited before the checks. From there to the write nothing waits, so two requests sent at
    // once can't both pass the checks on the same old state.
    const photos = await photosIn(call, 'IDPhotoRight', 'IDPhotoOther')
    refuseSecond(call.user)
    const own = identityOf(call.user)
    if (own.IsAttest) refuse('您已通过实名认证')
    // Refuses both mismatches: saving when a name is stored already, and updating when there is
    // none.
    if (isNew === !!own.Contractor) refuse(isNew ? '您已提交过实名信息' : '您还没有提交实名信息')
    const [Contractor, idCard] = [call.text('Contractor'), call.decoded('IDCardNO')]
    const DocumentType = call.number('DocumentType') === 2 ? 2 : 1
    if (!Contractor) refuse('请输入您的真实姓名')
    if (!isNumber[DocumentType](idCard)) refuse('证件号有误，请核对后重新填写')
    // A first submission needs both sides; an update may leave out either, and the stored photo
    // stays.
    if (isNew && Object.keys(photos).length < 2) refuse('请上传身份证照片')
    Object.assign(own, { Contractor, idCard, DocumentType, ...photos })
  })

/** The categories of each type of store. */
const categories: Record<number, { CategoryID: number; CategoryName: string }[]> = Object.fromEntries(
  [
    ['数码家电', '服饰鞋包', '食品生鲜', '美妆个护', '家居生活', '运动户外', '母婴玩具'],
    ['火锅', '面馆', '咖啡', '蛋糕甜点', '烧烤', '丽人美发', '休闲娱乐', '运动健身', '宠物', '小吃', '综合零售'],
  ].map((names, index) => [
    index + 1,
    names.map((CategoryName, at) => ({ CategoryID: (index + 1) * 100 + at + 1, CategoryName })),
  ]),
)

/**
 * Fields that mustn't be empty, with the names used in the message. They are checked in this
 * order.
 */
const wanted = {
  ShopName: '店铺名称',
  CompanyName: '公司名称',
  RegisteredCountry: '注册国家',
  BusinessTerm: '营业期限',
}

/** The receiving account: a bound one, or one of the user's own bank cards. */
function payeeIn(call: SignedInCall) {
  const WithdrawalAccountNum = call.text('WithdrawalAccountNum')
  const type = call.number('withdrawalAccountType')
  // The card has to be one of the user's own, so the id of another user's card is refused.
  if (type === 3 && !bankCardsOf(call.user).some(({ Id }) => Id === WithdrawalAccountNum)) refuse('请重新选择收款账户')
  // Any other number counts as none chosen. The card id is kept for type 3 alone and dropped for
  // the others.
  const withdrawalAccountType = type === 1 || type === 2 || type === 3 ? type : ''
  return { withdrawalAccountType, WithdrawalAccountNum: type === 3 ? WithdrawalAccountNum : '' } as const
}

/** The name of a region by its official numbers, '' when there is no such region. */
export function regionName(province: string, city: string, area: string) {
  const names = [areaList.province_list[province], areaList.city_list[city], areaList.county_list[area]]
  // 440000, 440300 and 440304 give 广东省 深圳市 福田区. Province and city must exist, while an unknown
  // district is just left out.
  return names[0] && names[1] ? names.filter(Boolean).join(' ') : ''
}
function placeIn(call: SignedInCall) {
  const [Province, City, Village] = ['Province', 'City', 'Village'].map(name => call.text(name))
  const Region = regionName(Province, City, Village) || refuse('请选择店铺经营地址')
  return { Province, City, Village, Region }
}

/**
 * Makes the actions for a first application and for a repeated one, which differ in the state they
 * expect.
 */
const apply = (isNew: boolean) =>
  signedIn(async call => {
    const { user } = call
    const photos = await photosIn(call, 'businessLicenseImageUrl', 'ShopFacade', 'ShopPortraitImageUrl')
    // Checked after the photos are stored, since another request may have been accepted during
    // that wait.
    refuseSecond(user)
    const own = storeOf(user)
    // A first application needs status -1, a repeated one 2, as 0 and 1 are already refused. The
    // form also has to name the stored `ShopId`, which is '' before the first application, so a
    // form filled in for an earlier state doesn't overwrite a newer one.
    if (isNew !== (own.AuditStatus === -1) || call.text('ShopId') !== own.ShopId) refuse('申请已变更，请返回后重新填写')
    const { Contractor, idCard } = identityOf(user)
    if (!Contractor) refuse('请先完成实名认证')
    if (!user.wechat || !user.alipay) refuse('申请店铺必须绑定微信及支付宝账号')

    for (const [field, name] of Object.entries(wanted)) if (!call.text(field)) refuse(`请输入${name}`)
    const ShopType = call.number('ShopType') === 2 ? 2 : 1
    const ShopCategory = call.number('ShopCategory')
    // Ids are made from type and position: 210 is 2 * 100 + 9 + 1, the tenth category of type 2.
    // Sent with type 1 it is refused.
    if (!categories[ShopType].some(({ CategoryID }) => CategoryID === ShopCategory)) refuse('请选择店铺分类')
    const BusinessLicense = call.text('businessLicense')
    if (!isCreditCode(BusinessLicense)) refuse('请输入正确的信用代码！')
    const InviterPhone = call.text('InviterPhone')
    // An inviter is optional, but one that is given must have an account.
    if (InviterPhone && !accountByPhone(InviterPhone)) refuse('邀请人不存在，请核对手机号码')
    // An address sent for a store of the mall is dropped.
    const ShopAddress = ShopType === 2 ? call.text('ShopAddress') : ''
    if (ShopType === 2 && !ShopAddress) refuse('请选择店铺位置')

    // Falls back to the stored picture, so a repeated application needn't upload it again.
    const BusinessLicenseImageUrl = photos.businessLicenseImageUrl ?? own.BusinessLicenseImageUrl
    const ShopFacade = photos.ShopFacade ?? own.ShopFacade
    if (!BusinessLicenseImageUrl) refuse('请上传营业执照')
    if (ShopType === 2 && !ShopFacade) refuse('请上传门头照')

    // `placeIn` and `payeeIn` can still refuse, but they run while the new values are being
    // gathered, before `own` is touched. A refusal therefore leaves the old application whole. The
    // `ShopId` from the first application is kept when applying again.
    Object.assign(own, {
      ...placeIn(call),
      ...payeeIn(call),
      AuditStatus: 0,
      AuditRemark: '',
      ShopId: own.ShopId || `s${user.UserId}`,
      ShopName: call.text('ShopName'),
      ShopType,
      ShopCategory,
      ShopPortraitImageUrl: photos.ShopPortraitImageUrl ?? own.ShopPortraitImageUrl,
      ShopFacade,
      InviterPhone,
      IsCooperation: call.flag('IsCooperation') ? 1 : 0,
      Profits: call.text('Profits'),
      Contractor,
      idCard,
      RegisteredCountry: call.text('RegisteredCountry'),
      CompanyName: call.text('CompanyName'),
      BusinessLicense,
      BusinessLicenseImageUrl,
      BusinessTerm: call.text('BusinessTerm'),
      ShopAddress,
      ShopLongitude: call.number('ShopLongitude'),
      ShopLatitude: call.number('ShopLatitude'),
    } satisfies Partial<StoreApplication>)
    // Uses the reviewer's own act, so passing this way has the same effects. The condition keeps
    // it from passing an application that was judged before.
    passLater(() => own.AuditStatus === 0, auditActs(user).通过)
  })

export const stores: Controller = {
  'ApplyShop/GetIDCardRealNameInfo': signedIn(({ user }) => {
    // Gives null until an identity is saved. The number leaves encoded, under another name.
    const { idCard, ...own } = identityOf(user)
    return own.Contractor ? { ...own, IDCardNO: encodedTwice(idCard) } : null
  }),
  'ApplyShop/SaveIDCardRealName': saveIdentity(true),
  'ApplyShop/UpdateIDCardRealName': saveIdentity(false),

  'ApplyShop/GetShopCategoryTypeList': call => categories[call.number('CategoryType', 1)] ?? [],
  'ApplyShop/GetAuditState': signedIn(({ user }) => ({ AuditStatus: storeOf(user).AuditStatus })),
  'ApplyShop/GetApplyShop': signedIn(({ user, origin }) => {
    // Takes out the two fields that aren't sent as they are: the number goes out encoded, and
    // `isDisabled` turned round as `ShopStat`.
    const { idCard, isDisabled, ...store } = storeOf(user)
    if (store.AuditStatus === -1) return null
    // An empty path stays empty. `Upload/a.jpg` becomes `/files/Upload/a.jpg` on the origin,
    // `/img/a.svg` gets just the origin, and a full address stays as it is.
    const fullAddress = (path: string) =>
      path && new URL(path.startsWith('Upload/') ? `/files/${path}` : path, origin).href
    return {
      ...store,
      BusinessLicenseImageUrl: fullAddress(store.BusinessLicenseImageUrl),
      ShopPortraitImageUrl: fullAddress(store.ShopPortraitImageUrl),
      ShopFacade: fullAddress(store.ShopFacade),
      IDCardNO: encodedTwice(idCard),
      ShopStat: !isDisabled,
    }
  }),
  'ApplyShop/SaveShop': apply(true),
  'ApplyShop/UpdateShop': apply(false),
}

/** What a reviewer can do with an application on the admin page. */
function auditActs(account: Account): Record<string, () => void> {
  // Judges the store and the identity separately. With an unclear licence the identity counts as
  // verified and can't be edited any more; with an unreadable card it stays open for correction.
  const judge =
    (AuditStatus: 1 | 2, IsAttest: boolean, AuditRemark = '') =>
    () => {
      const store = Object.assign(storeOf(account), { AuditStatus, AuditRemark })
      Object.assign(identityOf(account), { IsAttest })
      const inviter = accountByPhone(store.InviterPhone)
      // Counts towards the inviter on a pass alone, so a rejected application brings nothing.
      if (AuditStatus === 1 && inviter) countGuest(inviter, TaskKind.MERCHANT, account, store.ShopName)
    }
  // `apply` looks up 通过 by this name, so renaming it here would break the automatic pass.
  return {
    通过: judge(1, true),
    '不通过（营业执照不清晰）': judge(2, true, '营业执照照片不清晰，请重新拍摄后上传'),
    '不通过（身份证照片反光）': judge(2, false, '身份证照片反光，看不清证件号，请重新拍摄后上传'),
    '不通过，不写原因': judge(2, false),
  }
}
// Lists applications in review; once judged, an application no longer matches the filter.
addAdminGroup('开店申请', () =>
  accounts
    .filter(account => storeOf(account).AuditStatus === 0)
    .map(account => {
      const { ShopName, ShopType, Contractor, CompanyName } = storeOf(account)
      const type = ShopType === 2 ? '线下商家' : '平台店铺'
      return {
        id: String(account.UserId),
        text: `${ShopName} · ${type} · ${Contractor} · ${CompanyName}`,
        acts: auditActs(account),
      }
    }),
)
