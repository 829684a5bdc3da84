import { secret } from '../core/accounts.ts'
import { type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { storeOf } from '../merchant/storeModel.ts'
import { bankCardsOf, banks } from './bankCardModel.ts'

const types = ['借记卡', '信用卡']

export const bankCards: Controller = {
  'UserBankCard/GetBankCardList': signedIn(() => banks.map(({ Id, BankCardName }) => ({ Id, BankCardName }))),
  'UserBankCard/GetUserBankCarkPageList': signedIn(call =>
    paged(
      bankCardsOf(call.user).map(({ accountName, ...card }) => card),
      call,
    ),
  ),
  'UserBankCard/SaveUserBankCark': signedIn(call => {
    const { Id: bankId, ...bank } = banks.find(({ Id }) => Id === call.text('backCardId')) ?? refuse('请选择开户银行')
    const BankCardNumber = call.text('bankCardNumber')
    const BankCardTypeIdStr = types[call.number('bankCardTypeId', -1)] ?? refuse('请选择开户类型')
    if (!/^\d{15,19}$/.test(BankCardNumber)) refuse('银行卡号有误，请核对后重试')
    for (const [field, name] of Object.entries({ accountName: '开户姓名', mobile: '手机号', branchName: '开户支行' }))
      if (!call.text(field)) refuse(`请输入${name}`)
    const own = bankCardsOf(call.user)
    if (own.some(card => card.BankCardNumber === BankCardNumber)) refuse('该银行卡已绑定')
    own.unshift({ Id: secret(), ...bank, BankCardTypeIdStr, BankCardNumber, accountName: call.text('accountName') })
  }),
  'UserBankCard/DeleteUserBankCard': signedIn(call => {
    // the cards of a store owner receive the store's money
    if ([0, 1].includes(storeOf(call.user).AuditStatus)) refuse('请前往商铺后台-账户资金管理账户')
    const own = bankCardsOf(call.user)
    const gone = Array.isArray(call.body) ? call.body.map(String) : []
    own.splice(0, own.length, ...own.filter(({ Id }) => !gone.includes(Id)))
  }),
}
