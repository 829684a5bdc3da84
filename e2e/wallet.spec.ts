import { expect, type Page, test } from '@playwright/test'
import { ask, expectPage, holdCalls, loseAnswer, loseCall, open, pixel, refuse, signIn, tap, top } from './person'

const tab = (page: Page, name: string) => top(page).getByRole('tab', { name }).click()
const fill = (page: Page, name: string, text: string) => top(page).getByPlaceholder(name, { exact: true }).fill(text)

/** Agrees to go where a dialog with this text leads. */
async function agree(page: Page, text: string) {
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText(text)
  await dialog.getByRole('button', { name: '确定' }).click()
}

async function typePayPassword(page: Page, digits: string) {
  const pad = page.getByRole('dialog', { name: '请输入支付密码' })
  for (const digit of digits) await pad.getByRole('button', { name: digit, exact: true }).click()
}

test('earnings pass every gate and the audit on their way to a card', { tag: '@long' }, async ({ page, browser }) => {
  // an audit takes twenty seconds
  test.setTimeout(120000)
  const phone = await signIn(page)
  await open(page, 'pages/pageTab/min')
  await top(page).getByText('我的收益').click()
  await expect(top(page)).toContainText(/¥ 66\D.*今日收益/s)
  for (const sum of ['¥66', '+66']) await expect(top(page).getByText(sum, { exact: true })).toBeVisible()
  await tab(page, '提现审核')
  await tap(page, '去提现')

  await agree(page, '您暂未设置支付密码')
  await fill(page, '请输入6位数字密码', '123456')
  await fill(page, '请确认密码', '123456')
  await tap(page, '确定')
  await agree(page, '密码设置成功')

  await agree(page, '您暂未绑定银行卡')
  await tap(page, '添加银行卡')
  await fill(page, '请输入开户姓名', '张小满')
  for (const [field, choice] of [
    ['开户银行', '中国银行'],
    ['开户类型', '信用卡'],
  ]) {
    await top(page).getByRole('textbox', { name: field }).click()
    await page.getByRole('dialog', { name: '选择' }).getByText(choice, { exact: true }).click()
    await page.getByRole('dialog', { name: '选择' }).getByRole('button', { name: '确认' }).click()
  }
  await fill(page, '请输入银行卡号', '6222 0212 3456 7890 123')
  await fill(page, '请输入手机号', '13800138000')
  await fill(page, '请输入开户行支行', 'A支行')
  await tap(page, '下一步')
  await expect(top(page).getByText('开户支行只能输入中文')).toBeVisible()
  await fill(page, '请输入开户行支行', '科技园支行')
  await tap(page, '下一步')
  await expect(top(page).getByText('恭喜您绑定银行卡成功')).toBeVisible()
  // a newer card stands above the one that is chosen
  const newer = {
    accountName: '张小满',
    bankCardNumber: '6228480402564890018',
    mobile: '13800138000',
    branchName: '支行',
  }
  const addNewer = () => ask(page, 'UserBankCard/SaveUserBankCark', { ...newer, backCardId: 'b2', bankCardTypeId: 1 })
  await addNewer()
  const storedCards = async () => (await ask(page, 'UserBankCard/GetUserBankCarkPageList', {})).List
  const card = { BankCardName: '中国银行', BankCardTypeIdStr: '信用卡', BankCardNumber: '6222021234567890123' }
  expect(await storedCards()).toMatchObject([{ BankCardName: '中国农业银行' }, card])
  await tap(page, '返 回')
  // the chosen one counts at once
  const listCards = await holdCalls(page, '**/GetUserBankCarkPageList')
  await top(page).getByText('中国农业银行').click()
  await expect(top(page).getByRole('button', { name: '中国农业银行' })).toBeVisible()
  listCards()
  // and is deleted on another phone
  await ask(page, 'UserBankCard/DeleteUserBankCard', [(await storedCards())[0].Id])
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await tap(page, /中国银行/)
  await addNewer()
  await top(page).getByText('6222 **** **** 0123').click()
  await expect(top(page).getByText('6222 **** **** 0123')).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('cardInfo'))).not.toContain('6222021234567890123')

  const withdraw = () => tap(page, /^提现\(/)
  await fill(page, '请输入提现金额', '99999')
  await withdraw()
  await expect(page.getByText('提现金额不能大于可提现金额')).toBeVisible()
  await fill(page, '请输入提现金额', '20.9')
  await withdraw()
  await fill(page, '请输入您的真实姓名', '张小满')
  await fill(page, '请输入您的真实身份证号', '44030119850612123x')
  await tap(page, '确定')
  await expect(page.getByText('请输入正确格式的身份证号')).toBeVisible()
  await fill(page, '请输入您的真实身份证号', '44030119850612123X')
  await tap(page, '确定')

  await agree(page, '您暂未绑定支付宝账户')
  await tap(page, '绑定支付宝')
  await page.getByPlaceholder('账号名').fill(phone)
  await loseAnswer(page, '**/BindAlipayAccount')
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(top(page).getByText('已绑定支付宝账号')).toBeVisible()
  await tap(page, '返回')

  // nobody is asked for the password while he chooses another card
  const release = await holdCalls(page, '**/PayPwdErrorNumber')
  await withdraw()
  await tap(page, /中国银行/)
  const answered = page.waitForResponse('**/PayPwdErrorNumber')
  release()
  await answered
  await top(page).getByText('6222 **** **** 0123').click()
  await withdraw()
  await typePayPassword(page, '654321')
  await expect(page.getByText('支付密码错误')).toBeVisible()
  await expect(top(page).getByPlaceholder('请输入提现金额')).toHaveValue('20')
  // the response gets lost while the server is still busy; the records tell
  let isStored: Promise<unknown> | undefined
  await page.route(
    '**/ApplyWithdraw',
    route => {
      isStored = page.waitForTimeout(500).then(() => page.request.fetch(route.request()))
      return route.abort()
    },
    { times: 1 },
  )
  await withdraw()
  await typePayPassword(page, '123456')
  await page.getByRole('alertdialog').getByText('知道了').click()
  await isStored
  await withdraw()
  await page.getByRole('alertdialog').getByText('查看提现审核').click()
  await expect(top(page).getByRole('tabpanel', { name: '提现审核' }).getByText('余额-中国银行')).toHaveCount(1)
  await expect(top(page).getByRole('tabpanel', { name: '提现审核' })).toContainText(/余额-中国银行\s*20.*审核中/s)
  const { WithdrawalRakeBack } = await ask(page, 'MyProfit/GetMyProfitInfo')
  expect(WithdrawalRakeBack).toBe(66 - 20)

  // meanwhile somebody who is paid by the partner signs its contract first
  const promoter = await browser.newPage()
  await signIn(promoter)
  const unsigned = { WithdrawalPassageway: 2, ToMinpaySign: true }
  await promoter.route(
    '**/ApplyWithdrawInit',
    async route => {
      const { Data, ...answer } = await (await route.fetch()).json()
      await route.fulfill({ json: { ...answer, Data: { ...Data, ...unsigned } } })
    },
    { times: 1 },
  )
  await open(promoter, 'shopPage/minechildren/mineearnings')
  await tap(promoter, '去提现')
  await agree(promoter, '您当前账户暂未签约提现')
  await promoter.frameLocator('iframe').getByRole('button', { name: '同意并签署' }).click()
  await expect(promoter.frameLocator('iframe').getByText('签约成功')).toBeVisible()
  await open(promoter, 'shopPage/minechildren/mineearnings')
  await tap(promoter, '去提现')
  await expectPage(promoter, 'shopPage/withdraw/withdraw')
  await promoter.close()

  const records = top(page).getByRole('tabpanel', { name: '提现记录' })
  await expect(async () => {
    await tab(page, '收益明细')
    await tab(page, '提现记录')
    await expect(records).toContainText('余额-中国银行', { timeout: 1000 })
  }).toPass({ timeout: 60000 })
  await records.getByRole('button').click()
  await expect(top(page).getByText('中国银行-6222 **** **** 0123')).toBeVisible()

  await open(page, 'pages/pageTab/min')
  await expect(top(page).getByRole('button', { name: '46 我的收益' })).toBeVisible()
  await open(page, 'shopPage/withdraw/cashAccount')
  await tap(page, '编辑')
  await top(page).getByRole('checkbox', { name: '选择中国农业银行' }).click()
  await refuse(page, '**/DeleteUserBankCard', '该银行卡有提现未到账')
  for (const told of ['该银行卡有提现未到账', '']) {
    await tap(page, '解除绑定')
    await agree(page, '你确定要解绑银行卡吗')
    if (told) await expect(page.getByText(told)).toBeVisible()
    await expect(top(page).getByText('中国农业银行')).toHaveCount(told ? 1 : 0)
  }
  expect(await storedCards()).toMatchObject([card])
})

test('a favourite is kept until it is taken off the list, and what was looked at stays behind', async ({ page }) => {
  await signIn(page)
  await open(page, 'pages/goodsDetail/goodsDetail?productId=p6')
  // the second tap of a double tap comes after the response
  await top(page).getByRole('button', { name: '收藏' }).dblclick({ delay: 100 })
  await expect(page.getByText('收藏成功', { exact: true })).toBeVisible()

  await ask(page, 'Product/AddProductCollection', { productId: 'p5' })
  await ask(page, 'Product/QueryProductInfo', { productId: 'p5' })
  const stored = async (list: string) =>
    (await ask(page, `Product/${list}`, {})).List.map(({ ProductId }: { ProductId: string }) => ProductId)

  await open(page, 'communityPage/mine/collect/collect')
  await top(page).getByText('静音无线鼠标').click()
  await expect(top(page).getByRole('button', { name: '收藏' })).toHaveAttribute('aria-pressed', 'true')
  await page.goBack()
  await tap(page, '管理')
  await tap(page, '删除')
  await expect(page.getByText('请选择商品')).toBeVisible()
  await top(page).getByRole('checkbox', { name: '选择静音无线鼠标' }).click()
  await tap(page, '删除')
  await agree(page, '你确定要删除该收藏吗')
  await expect(page.getByText('取消收藏成功')).toBeVisible()
  expect(await stored('GetProductCollection')).toEqual(['p5'])

  await open(page, 'communityPage/mine/footprint/footprint')
  await tap(page, '管理')
  await top(page).getByRole('checkbox', { name: '静音无线鼠标' }).click()
  await tap(page, '删除')
  await agree(page, '你确定要删除该足迹吗')
  await expect(page.getByText('删除成功')).toBeVisible()
  expect(await stored('QueryProductImprintList')).toEqual(['p5'])
  await tap(page, '返回')
  await expect(page).toHaveURL(/pages\/pageTab\/min$/)
})

test('a suggestion whose picture got lost is not sent, and goes out whole at the second try', async ({ page }) => {
  await signIn(page)
  await open(page, 'navPage/minPage/set')
  await top(page).getByText('建议').click()
  await tap(page, '提交')
  await expect(top(page).getByText('请输入您的问题~')).toBeVisible()
  await top(page).getByText('问题类型').click()
  await page.getByRole('radio', { name: '产品建议' }).click()
  await fill(page, '请描述您的问题~', '希望地址可以按常用程度排序')
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '添加图片')
  await (await chooser).setFiles({ name: 'list.png', mimeType: 'image/png', buffer: pixel })
  await expect(top(page).getByAltText('已选图片')).toBeVisible()

  const sent: any[] = []
  page.on('request', request => {
    if (request.url().endsWith('/Complaint/AddComplaint')) sent.push(request.postDataJSON())
  })
  await loseCall(page, '**/files/')
  await tap(page, '提交')
  await expect(page.getByText('上传失败')).toBeVisible()
  expect(sent).toEqual([])
  await tap(page, '提交')
  await expect(page.getByRole('alertdialog')).toContainText('您的投诉建议已提交成功')
  expect(sent).toEqual([
    {
      ComplaintType: '2',
      ComplaintProblem: '产品建议',
      ComplaintContent: '希望地址可以按常用程度排序',
      PictureList: expect.stringMatching(/^Upload\/Image\/Complaint\/\d+\/(\d+)20\d+\1\.\w+$/),
    },
  ])
  await page.getByRole('alertdialog').getByRole('button').click()
  await expect(top(page).getByText('退出账号')).toBeVisible()
})
