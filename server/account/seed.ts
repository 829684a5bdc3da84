import { encodedTwice } from '../../src/shell/text/text.ts'
import type { Account } from '../core/accounts.ts'
import { daysAgo } from '../core/clock.ts'
import { mark } from '../mall/marks.ts'
import { callsOf, PAY_PASSWORD } from '../seedCalls.ts'
import { read, write } from '../shell/chat.ts'
import { addNotice, notices } from '../shell/notices.ts'
import { likedCourses } from '../social/courseModel.ts'
import { bots, meet } from '../social/people.ts'
import { fillEarnings } from './earnings.ts'
import { seedInvitations } from './invitations.ts'
import { profileOf } from './profile.ts'

/** His settings, bank cards, withdrawals and notices. */
export function seedMe(me: Account) {
  const ask = callsOf(me)
  const withdraw = (withdrawAmount: number, card = 0) => {
    const { Id: userBankCarkId } = ask('UserBankCard/GetUserBankCarkPageList').List[card]
    ask('WithdrawalByUsers/ApplyWithdraw', { withdrawAmount, userBankCarkId, payPwd: PAY_PASSWORD })
  }

  fillEarnings(me)
  Object.assign(profileOf(me), {
    PersonalProfile: '骑车上班，周末逛吃，买过的好东西都会晒出来。',
    UserOccupation: '1,13,94',
  })
  daysAgo(60, () => {
    ask('PayPwd/SetupPayPwd', { payPwd: PAY_PASSWORD, confirmPayPwd: PAY_PASSWORD })
    ask('User/ReceiveNewUserGift')
    ask('BindWechatOrAlipay/BindWechatAccount', { code: 'wechat:小明爱生活' })
    ask('BindWechatOrAlipay/BindAlipayAccount', { authCode: 'alipay:13800000000' })
  })
  // on most days he collects his points, looks around in the mall, and shares what he likes
  for (const days of [50, 45, 40, 39, 38, 30, 25, 22, 20, 15, 12, 9, 8, 7, 6, 3])
    daysAgo(days, () => {
      ask('CharmValueRecord/UpdateCharmValueRecordReceiveStateAll')
      ask('CharmValueRecord/ShoppingMall')
      ask('CharmValueRecord/ShareProductReturnCharmValue')
    })
  daysAgo(38, () => {
    for (const [backCardId, bankCardNumber, accountName] of [
      ['b4', '6227003324110098765', '王建国'],
      ['b6', '6225880123456781234', '王小明'],
    ])
      ask('UserBankCard/SaveUserBankCark', {
        backCardId,
        bankCardNumber,
        accountName,
        bankCardTypeId: 0,
        mobile: '13800000000',
        branchName: '科技园支行',
      })
    ask('WithdrawalByUsers/BindIDCard', { contractor: '王小明', idCardNO: encodedTwice('440301199605201234') })
  })
  daysAgo(22, () => withdraw(100))
  daysAgo(15, () => seedInvitations(me))
  daysAgo(12, () =>
    ask('Complaint/AddComplaint', {
      ComplaintType: 2,
      ComplaintProblem: '产品建议',
      ComplaintContent: '希望订单列表可以按店铺筛选，找以前买过的东西会更快。',
    }),
  )
  // the account in his father's name
  daysAgo(6, () => withdraw(50, 1))
  daysAgo(3, () => {
    for (const notice of notices) notice.isRead = true
  })
  daysAgo(1.2, () => withdraw(30))
  daysAgo(0.5, () => addNotice(me.UserId, 2, '平台公告', '春节期间部分店铺发货时间有调整，请以商品页为准。'))
  daysAgo(0.1, () => withdraw(20))
  daysAgo(0.003, () => addNotice(me.UserId, 1, '收益到账', '好友林*月下单，您获得12.80元返利。'))
}

/** Friends, recommenders and a stranger, and what they and a shop have written. */
export function seedChats(me: Account) {
  const [xiao, chen, nian, hai, jing, kevin, ...others] = bots
  for (const [other, between] of [
    ...[xiao, chen, nian, ...others].map(other => [other, 2] as const),
    ...([
      [hai, 3],
      [jing, 1],
      [kevin, 4],
    ] as const),
  ]) {
    meet(me, other, between)
    meet(other, me, between === 3 ? 1 : between === 1 ? 3 : between)
  }
  const talk = (days: number, other: string, ...lines: string[]) =>
    daysAgo(days, () => {
      // who speaks stands before each line
      for (const line of lines) {
        const [from, to] = line[0] === '>' ? [me.UserSig, other] : [other, me.UserSig]
        write(from, to, line.slice(1))
      }
    })
  talk(4.1, chen.UserSig, '>陈师傅，后轮有点异响，明天能看看吗？', '<可以，十点以后来店里。', '>好的，谢谢！')
  talk(
    1.3,
    nian.UserSig,
    '<看我家猫的新窝',
    `<<img src='/img/cat-face+house.svg' style='max-width:230px' draggable='true'>`,
  )
  talk(0.4, 'shop1', '>你好，鼠标今天能发货吗？', '<亲，今天 18:00 前拍下当天发出哦')
  daysAgo(0.2, () => {
    for (const { UserSig } of [chen, nian]) read(me.UserSig, UserSig)
  })
  talk(0.1, xiao.UserSig, '>周六天气不错', '<周六去大梅沙骑行，你来吗？')
  talk(0.02, kevin.UserSig, '<你好，看到你的评价，那款绿茶冷泡要泡多久？')
}

/** What he likes, and what he has looked at. */
export function seedFavourites(me: Account) {
  const ask = callsOf(me)
  for (const productId of ['p5', 'p17', 'p40', 'p63', 'p1']) ask('Product/AddProductCollection', { productId })
  for (const shopId of ['n4', 'n1', 'n7']) ask('ApplyShop/AddShopCollection', { shopId })
  for (const id of ['c3', 'c1']) mark(likedCourses(me), id)
  for (const productId of ['p58', 'p33', 'p22', 'p9', 'p48', 'p7', 'p40', 'p17', 'p1'])
    ask('Product/QueryProductInfo', { productId })
}
