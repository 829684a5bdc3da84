/*
 * Exercises the recommender levels through the controller: buying them, reaching them by tasks,
 * opening gift bags and crediting inviters. Creating an order and paying it are separate steps
 * here, which lets the tests change the state in between. Each test starts with a new account in
 * the shared variable.
 */
import { beforeEach, expect, test } from 'vitest'
import { type Account, addAccount, userFacts } from '../core/accounts.ts'
import { Call } from '../core/call.ts'
import { findPayment, settlePayment } from '../core/payments.ts'
import { waitingCredits } from '../core/points.ts'
import { balanceOf } from '../core/wallet.ts'
import { cards } from '../mall/cards.ts'
import { giftsOf } from '../mall/giftModel.ts'
import { partner } from './partner.ts'
import { countTask, levels, TaskKind } from './partnerModel.ts'
import { profileOf } from './profile.ts'

let people = 0
let account: Account
/**
 * The default user is read at each call, so it is the account of the running test.
 */
const ask = (path: string, data: object = {}, user = account) => partner[path](new Call(data, data, '', user)) as any

const order = (level: number, partnerJoiningArea: string, more: object = {}): string =>
  ask('PayPartner/CreatePayOrder', { payType: 1, partnerTaskID: `partner-${level}`, partnerJoiningArea, ...more })
    .PayOrderID
const pay = (id: string) => settlePayment(findPayment(id)!)
/**
 * Counts the tasks straight in the model, with the account as its own guest, so no points are
 * involved.
 */
const doTasksOf = (level: number) => {
  for (const kind of Object.values(TaskKind))
    for (let done = 0; done < levels[level].tasks[kind - 1]; done++) countTask(account, kind, account, '')
}
const upgrade = (partnerJoiningArea: string) =>
  ask('NoThresholdPartner/UserTaskUpgradeNoPartner', { partnerJoiningArea })

// The counter also goes into the numbers of the second accounts, whose different prefixes keep
// them from clashing.
beforeEach(() => void (account = addAccount(`1360000${1000 + ++people}`)))

test('a level is sold once, and the money of a second payment comes back', () => {
  // Both orders must exist before the first is paid: afterwards CreatePayOrder refuses anyone who
  // has joined by paying.
  const [first, second] = [order(1, '440305'), order(2, '440305')]
  pay(first)
  pay(second)
  expect(profileOf(account).PartnerLevel).toBe('黄钻店员')
  expect(userFacts(account).PartnerJoiningAreas).toBe('广东省深圳市南山区')
  // The second settlement is refused, and its 1280 yuan are in the balance as 128000.
  expect(balanceOf(account)).toBe(levels[2].fee * 100)
  expect(() => order(3, '440305')).toThrow('您已是推荐官')
})

test('a district has one recommender of the top, whoever pays first', () => {
  // This order is created while the district is free, and paid only after the other account has
  // taken it.
  const id = order(4, '310115')
  const other = addAccount(`1361000${1000 + people}`)
  const area = { partnerTaskID: 'partner-4', partnerJoiningArea: '310115' }
  const theirs = ask('PayPartner/CreatePayOrder', { payType: 1, ...area }, other).PayOrderID
  pay(theirs)
  pay(id)
  expect(profileOf(account).PartnerLevel).toBe('')
  expect(balanceOf(account)).toBe(levels[4].fee * 100)
  expect(() => ask('PayPartner/PartnerAreaLimit', area)).toThrow('已有黑钻掌门')
})

test('tasks lead up to the last level but one, and to the top only who has paid', () => {
  expect(() => upgrade('440305')).toThrow('您暂未达到升级条件')
  for (const level of [0, 1, 2, 3]) doTasksOf(level)
  // One call climbs from level 0 to 3, because join goes on through each level whose tasks are
  // done and stops below the top.
  upgrade('440305')
  expect(profileOf(account).PartnerLevel).toBe('蓝钻掌柜')
  expect(() => upgrade('440305')).toThrow('您暂未达到升级条件')
  // Paying for the level already held is allowed, and it changes the partner type that the top
  // level asks for.
  pay(order(3, '440305'))
  upgrade('440306')
  expect(profileOf(account).PartnerLevel).toBe('黑钻掌门')
})

test('a gift bag is collected once, and counts for who has brought its owner', () => {
  const inviter = addAccount(`1362000${1000 + people}`)
  const orderID = order(1, '440305', { pUserID: inviter.UserId })
  pay(orderID)
  const { RARId } = ask('PayPartnerRecord/CollectGiftBag', { orderID })
  expect(giftsOf(account)).toContainEqual(expect.objectContaining({ GiftRecordId: RARId, Amount: 300 }))
  expect(() => ask('PayPartnerRecord/CollectGiftBag', { orderID })).toThrow('您已领取该礼包')
  // The inviter has no bag of his own, and the order of someone else does not lead to one.
  expect(() => ask('PayPartnerRecord/GetGiftInfo', { orderID }, inviter)).toThrow('暂无可领取礼包')
  expect(ask('PartnerTaskUpgrade/GetPUserInfo', { type: 1 }, inviter).List).toMatchObject([
    { UserName: account.UserName, PartnerLevelName: '黄钻店员' },
  ])
})

test('a card counts for who has brought its buyer, and else for the buyer', () => {
  const inviter = addAccount(`1363000${1000 + people}`)
  const buy = (pUserID: number | string) => {
    const data = { payType: 1, membershipCardID: 'm2', pUserID }
    const call = new Call(data, data, '', account)
    pay((cards['PayMembershipCard/CreateMembershipCardPayOrder'](call) as { PayOrderID: string }).PayOrderID)
  }
  // The empty id and the buyer's own id both count for the buyer, which gives one card to the
  // inviter and two to the buyer.
  for (const pUserID of [inviter.UserId, '', account.UserId]) buy(pUserID)
  const sold = (user: Account) => ask('PartnerTaskUpgrade/GetPUserInfo', { type: 3 }, user).TotalCount
  expect([sold(inviter), sold(account)]).toEqual([1, 2])
  // nobody gets points for inviting himself
  expect([inviter, account].map(user => waitingCredits(user).length)).toEqual([1, 0])
})
