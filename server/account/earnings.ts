import { cents, yuan } from '../../src/shell/text/money.ts'
import { type Account, accounts, addAccount, addUserFacts, perUser, secret } from '../core/accounts.ts'
import { type Call, type Controller, paged, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { now, stamp, takes } from '../core/clock.ts'
import { checkPayPassword } from '../core/payPassword.ts'
import { bankCardsOf } from './bankCardModel.ts'

const HOUR = 3600000

/** Sums are in cents here. */
interface Earning {
  time: number
  amount: number
  from: string
  kind: string
  /** Credited when its month is over. */
  isMonthly: boolean
}

const kinds = ['商城返利', '本地生活返利', '充值卡返利', '商城返利', '推荐官奖励', '会员卡返利']
const friends = ['林*月', '张*敏', '王*', '陈*宇', '刘*洋', '周*琪', '吴*']
const amounts = [1280, 350, 2600, 888, 4560, 520, 190, 1840, 3999, 75]

/** New users get a welcome reward. */
const earningsOf = perUser((): Earning[] => [
  { time: Date.now(), amount: 6600, from: '朔贝乐', kind: '新人奖励', isMonthly: false },
])

/** Seeds an account with earnings from friends over the last five months, most of them recent. */
export function fillEarnings(account: Account) {
  const brought = Array.from({ length: 60 }, (_, index) => ({
    time: Date.now() - (index * index + 0.2) * HOUR,
    amount: amounts[index % amounts.length],
    from: friends[index % friends.length],
    kind: kinds[index % kinds.length],
    isMonthly: kinds[index % kinds.length] === '推荐官奖励',
  }))
  earningsOf(account).splice(0, Infinity, ...brought)
}

interface Withdrawal {
  id: string
  time: number
  amount: number
  BackName: string
  BankCardNumber: string
  /** Why the audit will refuse it, or ''. */
  fault: string
  /** When the audit ends, and when the money arrives. */
  audited: number
  arrives: number
}

const withdrawalsOf = perUser((): Withdrawal[] => [])
const identityOf = perUser(() => ({ contractor: '', idCardNO: '' }))

/** How long the audit and the transfer after it take. */
const AUDIT = 20000
const TRANSFER = 20000
const isAudited = ({ audited }: Withdrawal) => now() >= audited
const isRefused = (withdrawal: Withdrawal) => !!withdrawal.fault && isAudited(withdrawal)

const isPending = ({ isMonthly, time }: Earning) => isMonthly && inMonth(stamp(Date.now()))({ time })
const inMonth = (moment: string) => (row: { time: number }) => stamp(row.time).startsWith(moment.slice(0, 7))
const sum = (rows: { amount: number }[]) => rows.reduce((total, { amount }) => total + amount, 0)

/** What can be withdrawn now. A refused withdrawal gives its amount back. */
const withdrawable = (account: Account) =>
  sum(earningsOf(account).filter(earning => !isPending(earning))) -
  sum(withdrawalsOf(account).filter(withdrawal => !isRefused(withdrawal)))

addUserFacts(account => ({ RakeBackAccount: yuan(withdrawable(account)) }))

/** The contract with the payment partner. Users without one are paid to a bank card. */
const contractOf = perUser(() => ({ key: secret(), isSigned: false, isWanted: false }))
// seed: a user who has to sign the contract before his first withdrawal
const promoter = addAccount('13800000004', { UserName: '周推广', hasProfile: true })
contractOf(promoter).isWanted = true
fillEarnings(promoter)

export const contractAddress = ({ user, origin }: Call) =>
  `${origin}/services/contract${user ? `?key=${contractOf(user).key}` : ''}`
export function signContract(key: string) {
  const signer = accounts.find(account => contractOf(account).key === key)
  if (signer) contractOf(signer).isSigned = true
}

/** The account that a withdrawal goes to. */
function target(call: SignedInCall) {
  const { isSigned, isWanted } = contractOf(call.user)
  if (isSigned) return { BackName: '支付宝', BankCardNumber: call.user.alipay!.split(':')[1], fault: '' }
  if (isWanted) refuse('请先完成电子签约')
  const card = bankCardsOf(call.user).find(({ Id }) => Id === call.text('userBankCarkId')) ?? refuse('请选择银行卡')
  const { BankCardName: BackName, BankCardNumber, accountName } = card
  const isOwn = accountName === identityOf(call.user).contractor
  return { BackName, BankCardNumber, fault: isOwn ? '' : '银行卡开户姓名与身份信息不一致' }
}

const record = (withdrawal: Withdrawal) => ({
  Id: withdrawal.id,
  BackName: withdrawal.BackName,
  WithdrawAmount: yuan(withdrawal.amount),
})

export const earnings: Controller = {
  'MyProfit/GetMyProfitInfo': signedIn(({ user }) => {
    const own = earningsOf(user)
    const today = stamp(Date.now()).slice(0, 10)
    return {
      WithdrawalRakeBack: yuan(withdrawable(user)),
      DayBackAccount: yuan(sum(own.filter(({ time }) => stamp(time).startsWith(today)))),
      MonthRakeBack: yuan(sum(own.filter(inMonth(today)))),
      SumRakeBack: yuan(sum(own)),
    }
  }),
  'MyProfit/GetProfitDetail': signedIn(call => {
    const rows = earningsOf(call.user).filter(inMonth(call.text('month')))
    return {
      SumRakebackMoney: yuan(sum(rows)),
      ProfitDetailResult: paged(
        rows.map(earning => ({
          SourceUserName: earning.from,
          RakebackMoney: yuan(earning.amount),
          RakebackTime: stamp(earning.time),
          IsSettlement: isPending(earning),
          RakebackTypeStr: earning.kind,
        })),
        call,
      ),
    }
  }),
  'MyProfit/GetUserWithdrawalAuditOrder': signedIn(call =>
    paged(
      withdrawalsOf(call.user)
        .filter(withdrawal => !isAudited(withdrawal) || isRefused(withdrawal))
        .map(withdrawal => ({
          ...record(withdrawal),
          CreationTime: stamp(withdrawal.time),
          ...(isRefused(withdrawal)
            ? { StatusInt: 3, StatusIntStr: '审核未通过', AuditFailCause: withdrawal.fault }
            : { StatusInt: 1, StatusIntStr: '审核中', AuditFailCause: '' }),
        })),
      call,
    ),
  ),
  'MyProfit/GetUserWithdrawOrder': signedIn(call =>
    paged(
      withdrawalsOf(call.user)
        .filter(withdrawal => isAudited(withdrawal) && !isRefused(withdrawal))
        .map(withdrawal => ({ ...record(withdrawal), AuditTime: stamp(withdrawal.audited) })),
      call,
    ),
  ),
  'MyProfit/GetUserWithdrawOrderDetail': signedIn(call => {
    const withdrawal = withdrawalsOf(call.user).find(({ id }) => id === call.text('id')) ?? refuse('提现记录不存在')
    return {
      ...record(withdrawal),
      CreationTime: stamp(withdrawal.time),
      CompletedTime: now() < withdrawal.arrives || isRefused(withdrawal) ? '' : stamp(withdrawal.arrives),
      BankCardNumber: withdrawal.BankCardNumber,
      WithdrawNumber: withdrawal.id,
    }
  }),

  'WithdrawalByUsers/ApplyWithdrawInit': signedIn(call => {
    const { isSigned, isWanted } = contractOf(call.user)
    return {
      WithdrawalPassageway: isSigned || isWanted ? 2 : 1,
      ToMinpaySign: isWanted && !isSigned,
      MinPayScontractUrl: contractAddress(call),
    }
  }),
  'WithdrawalByUsers/IsBindIDCard': signedIn(({ user }) => ({ Status: !!identityOf(user).idCardNO })),
  'WithdrawalByUsers/BindIDCard': signedIn(call => {
    const identity = identityOf(call.user)
    if (identity.idCardNO) refuse('您已绑定身份信息')
    const contractor = call.text('contractor')
    const idCardNO = call.decoded('idCardNO')
    if (!contractor || !/^(\d{15}|\d{17}[\dX])$/.test(idCardNO)) refuse('身份信息有误，请核对后重试')
    Object.assign(identity, { contractor, idCardNO })
  }),
  'WithdrawalByUsers/ApplyWithdraw': signedIn(call => {
    const { user } = call
    const amount = cents(call.number('withdrawAmount'))
    if (amount < 1000 || amount % 100) refuse('提现金额只能是不小于10的整数')
    if (!identityOf(user).idCardNO) refuse('请先绑定身份信息')
    if (!user.alipay) refuse('请先绑定支付宝账户')
    const to = target(call)
    checkPayPassword(user, call.text('payPwd'))
    if (amount > withdrawable(user)) refuse('可提现金额不足')
    const id = `TX${stamp(now()).replace(/\D/g, '')}${secret().slice(0, 6).toUpperCase()}`
    withdrawalsOf(user).unshift({
      id,
      time: now(),
      amount,
      ...to,
      audited: now() + takes(AUDIT),
      arrives: now() + takes(AUDIT + TRANSFER),
    })
  }),
}
