import { Hono } from 'hono'
import { html } from 'hono/html'
import QRCode from 'qrcode'
import { addUserFacts } from '../core/accounts.ts'
import { refuse, signedIn, type Controller } from '../core/call.ts'
import { partnerPage } from '../mall/partnerPage.ts'
import { storeOf } from '../merchant/stores.ts'
import { profileOf } from '../social/profile.ts'
import { signContract } from './earnings.ts'

addUserFacts(account => {
  const { AuditStatus, ShopId } = storeOf(account)
  const { ShuoBeiNum, PartnerLevel } = profileOf(account)
  return { ShopNumber: AuditStatus === 1 ? 1 : 0, ShopId, ShuoBeiNum, PartnerLevel }
})

/** What each kind of invitation code opens for the friend who scans it. */
const invitations = [
  { InviteCodeType: 1, page: 'navPage/partner/dredge', Remark: '邀请好友加盟推荐官' },
  { InviteCodeType: 2, page: 'shopPage/order/membercard', Remark: '邀请好友开通会员卡' },
  { InviteCodeType: 3, page: 'shopPage/order/refillcard', Remark: '邀请好友购买充值卡' },
]

export const me: Controller = {
  'InviteCode/GetInviteCodeUserInfo': signedIn(({ user }) => ({
    UserPicture: user.UserPicture,
    UserName: user.UserName,
    UserPhone: user.UserPhone,
    inviteCodeResultlist: invitations.map(({ InviteCodeType, Remark }) => ({ InviteCodeType, Remark, ImagePath: '' })),
  })),
  'InviteCode/GetInviteCode': signedIn(call => {
    const kind = invitations.find(kind => kind.InviteCodeType === call.number('inviteCodeType'))
    if (!kind) refuse('没有这种邀请码')
    // scanners take everything after "PUserID=" for the id, so it stands last
    const link = `${call.origin}/#/${kind.page}?scanFrom=1&PUserID=${call.user.UserId}`
    return QRCode.toDataURL(link, { margin: 1, width: 600 })
  }),
}

/** The partner's page on which withdrawals are signed for. */
export const contract = new Hono()
const page = (isSigned: boolean, key: string) =>
  partnerPage(
    '电子签约',
    '#2d6cdf',
    isSigned
      ? html`<section>
          <h2>签约成功</h2>
          <p>您可以返回应用继续提现。</p>
        </section>`
      : html`<section>
          <h2>自由职业者服务合作协议</h2>
          <p>乙方通过平台推广商品与服务取得的收益，由甲方委托的结算机构代为发放，并依法代扣代缴个人所得税。</p>
          <p>乙方确认所提交的姓名、身份证号与收款账户真实有效，收款账户为本人所有。</p>
          <button data-post="/services/contract?key=${key}">同意并签署</button>
        </section>`,
  )
contract.get('/services/contract', context =>
  context.html(page(context.req.query('signed') === '1', context.req.query('key') ?? '')),
)
contract.post('/services/contract', context => {
  signContract(context.req.query('key') ?? '')
  return context.text('/services/contract?signed=1')
})
