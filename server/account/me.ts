/*
 * Adds shop and partner facts to accounts and serves the page where a contract is signed. The GET
 * route shows the form, whose button carries the key from the query; the POST route signs with
 * that key and returns the address of the confirmation.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import { addUserFacts } from '../core/accounts.ts'
import { partnerPage } from '../mall/partnerPage.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { signContract } from './earnings.ts'
import { profileOf } from './profile.ts'

addUserFacts(account => {
  // ShopId is passed on whatever the audit status, while ShopNumber is 1 only for status 1.
  const { AuditStatus, ShopId } = storeOf(account)
  const { ShuoBeiNum, PartnerLevel } = profileOf(account)
  return { ShopNumber: AuditStatus === 1 ? 1 : 0, ShopId, ShuoBeiNum, PartnerLevel }
})

/** The payment partner's page where users sign its contract. */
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
  // The path goes back as plain text, not as a redirect, so the caller has to open it.
  return context.text('/services/contract?signed=1')
})
