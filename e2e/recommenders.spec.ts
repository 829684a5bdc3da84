import { expect, type Page, test } from '@playwright/test'
import {
  addAddress,
  ask,
  expectPage,
  go,
  loseAnswer,
  loseCall,
  makeAccount,
  newPhone,
  pay,
  signIn,
  tap,
  top,
} from './person'
import { act } from './rider'

/** Chooses another district than the one that the field shows. */
async function chooseDistrict(page: Page, name: string) {
  await tap(page, /^广东省深圳市/)
  const picker = page.getByRole('dialog', { name: '选择地区' })
  await picker.getByText(name).click()
  await picker.getByRole('button', { name: '确定' }).click()
}

const level = (page: Page, name: string) => top(page).getByRole('article').filter({ hasText: name })

test('who buys a level collects its gift bag once, though the answer gets lost', async ({ page }) => {
  await signIn(page)
  await go(page, 'navPage/partner/partner')
  await level(page, '黄钻店员').getByRole('button', { name: '立即充值' }).click()
  await expect(top(page).getByRole('radio', { name: '黄钻店员' })).toBeChecked()
  await tap(page, '立即充值')
  await pay(page, 399)

  const bag = page.getByRole('dialog', { name: '推荐官礼包' })
  await expect(bag).toContainText('恭喜您成功升级为黄钻店员')
  await loseAnswer(page, '**/PayPartnerRecord/CollectGiftBag')
  await bag.getByRole('button', { name: '立即领取' }).click()
  await bag.getByRole('button', { name: '立即兑换' }).click()
  await expectPage(page, 'communityPage/mine/giftBag/giftBag')
  await expect(top(page).getByRole('button', { name: '立即兑换' }).first()).toBeVisible()

  // the page from which he bought it lies under the others, and sells him nothing more
  await page.goBack()
  await bag.getByRole('button', { name: '关闭' }).click()
  await expect(level(page, '黄钻店员')).toContainText('当前等级')
  await page.goBack()
  await tap(page, '立即充值')
  await expect(page.getByText('您已是推荐官,可通过任务升级推荐官')).toBeVisible()
  await go(page, 'pages/pageTab/min')
  await expect(top(page).getByText('推荐官等级：黄钻店员')).toBeVisible()
})

test('who has done the tasks rises for free, and only once', async ({ page }) => {
  const phone = newPhone()
  const name = `小勤${phone.slice(-6)}`
  await signIn(page, phone, name)
  await go(page, 'navPage/partner/partner')
  await expect(top(page).getByText('分享1个推荐官')).toBeVisible()
  await expect(level(page, '黄钻店员').getByRole('button')).toHaveText('立即充值')
  // looking at another level leads nowhere else, also without its tasks
  await loseCall(page, '**/PartnerLevel/GetPartnerTaskInfo')
  await level(page, '黑钻掌门').scrollIntoViewIfNeeded()
  await tap(page, '重新加载')
  await expect(top(page).getByText('邀请商家入驻，每月可领取商家交易奖')).toBeVisible()
  for (const task of ['好友购买充值卡', '好友开通会员卡', '商家入驻']) {
    await act(page, name, task)
    await act(page, name, task)
  }
  await act(page, name, '好友加盟推荐官')

  await tap(page, '查看历史任务记录')
  await top(page).getByRole('tab', { name: '充值卡' }).click()
  await expect(top(page).getByRole('listitem')).toHaveText([/￥100/, /￥200/])
  await page.goBack()
  await level(page, '黄钻店员').getByRole('button', { name: '立即升级' }).click()
  const popup = page.getByRole('dialog', { name: '升级推荐官' })
  await popup.getByRole('button', { name: '升级' }).click()
  await expect(page.getByRole('status').getByText('请选择所在地区')).toBeVisible()
  await popup.getByRole('button', { name: '请选择所在地区' }).click()
  await page.getByRole('dialog', { name: '选择地区' }).getByText('南山区').click()
  await page.getByRole('dialog', { name: '选择地区' }).getByRole('button', { name: '确定' }).click()
  await loseAnswer(page, '**/NoThresholdPartner/UserTaskUpgradeNoPartner')
  await popup.getByRole('button', { name: '升级' }).click()
  await expect(level(page, '黄钻店员')).toContainText('当前等级')
  await expect(popup).toBeHidden()
  expect(await ask(page, 'User/GetUserInformation')).toMatchObject({ PartnerJoiningAreas: '广东省深圳市南山区' })
})

test('a district whose top level is taken is not sold again, but another level is', async ({ page }) => {
  const inviter = await makeAccount(page)
  const { UserId } = await ask(page, 'User/GetUserInformation', {}, inviter.Token)
  await signIn(page)
  for (const receiver of ['李雷', '韩梅梅']) await addAddress(page, receiver)
  await go(page, `navPage/partner/dredge?ids=3&PUserID=${UserId}`)
  await expect(top(page).getByRole('radio', { name: '黑钻掌门' })).toBeChecked()
  await chooseDistrict(page, '福田区')
  await tap(page, '立即充值')
  await expect(page.getByText('福田区已有黑钻掌门，请选择其他地区')).toBeVisible()
  await expectPage(page, 'navPage/partner/dredge')

  await top(page).getByRole('radio', { name: '蓝钻掌柜' }).click()
  await tap(page, '立即充值')
  await pay(page, 3680)
  const bag = page.getByRole('dialog', { name: '推荐官礼包' })
  // the bag can also be collected later, from the card of its level
  await bag.getByRole('button', { name: '关闭' }).click()
  await level(page, '蓝钻掌柜').getByRole('button', { name: '领取礼包' }).click()
  await bag.getByRole('button', { name: '立即领取' }).click()
  await bag.getByRole('radio', { name: '韩梅梅' }).click()
  await bag.getByRole('button', { name: '确认' }).click()
  await expect(bag.getByRole('button', { name: '领取成功' })).toBeVisible()
  expect(await ask(page, 'User/GetUserInformation')).toMatchObject({ PartnerJoiningAreas: '广东省深圳市福田区' })
  const [{ OrdersId: ordersId }] = (await ask(page, 'Orders/GetOrdersList', { orderStatus: 0 })).List
  expect(await ask(page, 'Orders/GetOrdersInfo', { ordersId })).toMatchObject({ Receiver: '韩梅梅' })
  const { List } = await ask(page, 'PartnerTaskUpgrade/GetPUserInfo', { type: 1 }, inviter.Token)
  expect(List).toMatchObject([{ PartnerLevelName: '蓝钻掌柜' }])
})
