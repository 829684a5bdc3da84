/*
 * Adds one account whose store application has already been rejected, together with the bank card,
 * identity data and drawn papers that belong to it. It writes straight into the per-user records,
 * so the form checks in `stores.ts` don't run on these values and they have to fit together by
 * themselves.
 */
import { bankCardsOf, banks } from '../account/bankCardModel.ts'
import { addAccount, secret } from '../core/accounts.ts'
import { addDrawnPaper } from '../core/files.ts'
import { cardBack, cardFront, licence } from './papers.ts'
import { identityOf, type StoreApplication, storeOf } from './storeModel.ts'

/** An account whose store application was refused, so that it can apply again. */
export function seedApplicant() {
  const Contractor = '何秀珍'
  const idCard = '440304198803127526'
  const CompanyName = '深圳市福田区秀珍糖水铺'
  const BusinessLicense = '92440300MA5ECA1N7K'
  const BusinessTerm = '2019-04-08 至 2039-04-07'
  const account = addAccount('13800000002', {
    UserName: '糖水阿珍',
    UserSex: 1,
    hasProfile: true,
    wechat: 'wechat:糖水阿珍',
    alipay: 'alipay:13800000002',
  })
  // Drops the bank's own `Id`; spread after `Id: secret()` it would replace the card's.
  const { Id: _, ...bank } = banks[5]
  const card = {
    Id: secret(),
    ...bank,
    BankCardTypeIdStr: '借记卡',
    BankCardNumber: '6225887550216638',
    accountName: Contractor,
  }
  bankCardsOf(account).push(card)

  // `IsAttest` stays false, so `UpdateIDCardRealName` still accepts a corrected identity.
  Object.assign(identityOf(account), {
    Contractor,
    idCard,
    IDPhotoRight: addDrawnPaper(cardFront(Contractor, idCard)),
    IDPhotoOther: addDrawnPaper(cardBack()),
  })
  // Status 2 passes `refuseSecond`, where 0 and 1 are refused. The category has to belong to the
  // type: 210 is type 2 and the tenth name of its list, 小吃.
  Object.assign(storeOf(account), {
    AuditStatus: 2,
    AuditRemark: '身份证反面照反光，看不清有效期限，请重新拍摄后上传',
    ShopId: `s${account.UserId}`,
    ShopName: '秀珍糖水铺',
    ShopType: 2,
    ShopCategory: 210,
    ShopPortraitImageUrl: '/img/bowl-with-spoon.svg',
    ShopFacade: '/img/convenience-store+bowl-with-spoon+coconut+potted-plant.svg',
    InviterPhone: '13800000001',
    Profits: '8',
    Contractor,
    idCard,
    CompanyName,
    BusinessLicense,
    BusinessLicenseImageUrl: addDrawnPaper(licence(CompanyName, BusinessLicense, Contractor, BusinessTerm)),
    BusinessTerm,
    Province: '440000',
    City: '440300',
    Village: '440304',
    Region: '广东省 深圳市 福田区',
    ShopAddress: '广东省深圳市福田区福强路21号',
    ShopLongitude: 114.0561,
    ShopLatitude: 22.5352,
    withdrawalAccountType: 3,
    WithdrawalAccountNum: card.Id,
  } satisfies Partial<StoreApplication>)
}
