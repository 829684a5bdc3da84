import { expect, type Page, test } from '@playwright/test'
import { ask, expectPage, go, holdCalls, loseAnswer, newPhone, refuse, signIn, tap, top } from './person'
import { act } from './rider'

const STORE = 'communityPage/mine/store'
/** Pictures of one and of two pixels, to be told apart by their width. */
const narrow = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
const wide = 'iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAIAAAB7QOjdAAAAC0lEQVR4nGNoAAMACocDAcTGH2YAAAAASUVORK5CYII='
const field = (page: Page, label: string | RegExp) => top(page).getByRole('textbox', { name: label })

async function photograph(page: Page, label: string, picture = narrow) {
  const chooser = page.waitForEvent('filechooser')
  await tap(page, label)
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer: Buffer.from(picture, 'base64') })
  await expect(top(page).getByRole('button', { name: label }).locator('img[src^="blob:"]')).toBeVisible()
}

/** Expects the wide picture where the form shows a stored photo. */
const expectWide = (page: Page, label: string) =>
  expect
    .poll(() =>
      top(page)
        .getByRole('button', { name: label })
        .locator('img')
        .evaluate(photo => (photo as HTMLImageElement).naturalWidth),
    )
    .toBe(2)

/** Chooses something else than a picker opens with. */
async function pick(page: Page, name: string, choice: string, button: string) {
  const picker = page.getByRole('dialog', { name })
  await expect(picker.getByRole('button', { name: button })).toBeEnabled()
  await picker.getByText(choice).click()
  await picker.getByRole('button', { name: button }).click()
  await expect(picker).toBeHidden()
}

async function bind(page: Page, account: string) {
  await top(page).getByRole('radio', { name: account }).click()
  await tap(page, `绑定${account}`)
  await page.getByPlaceholder('账号名').fill(newPhone())
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(top(page).getByText(`已绑定${account}账号`)).toBeVisible()
  await tap(page, '返回')
  await expect(top(page).getByRole('radio', { name: account })).toContainText('已绑定')
}

test('a new user opens a store: no input gets lost, and the server gets one application', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await signIn(page)
  await go(page, 'pages/pageTab/min')
  await tap(page, '创建店铺')
  // some servers refuse to look up what isn't there yet
  await refuse(page, '**/GetIDCardRealNameInfo', '暂无数据')
  await tap(page, '0元开店')

  await field(page, '姓名').fill('王小满')
  await field(page, '证件号').fill('44030419900101002X')
  await tap(page, '下一步')
  await expect(page.getByText('请确认勾选商家入驻协议！')).toBeVisible()
  await top(page).getByRole('checkbox').click()
  await tap(page, '下一步')
  await expect(page.getByText('请上传身份证正面照')).toBeVisible()
  await photograph(page, '身份证正面照', wide)
  await photograph(page, '身份证反面照')
  // the request succeeds, and its response gets lost
  await loseAnswer(page, '**/SaveIDCardRealName')
  await tap(page, '下一步')
  await page.getByRole('alertdialog').getByRole('button').click()
  await expect(field(page, '姓名')).toHaveValue('王小满')
  await refuse(page, '**/GetApplyShop', '暂无数据')
  await tap(page, '下一步')
  await expectPage(page, `${STORE}/fillwrite/fillwrite`)

  const shop = `小满花房${newPhone().slice(-6)}`
  await top(page).getByRole('tab', { name: '线下商家入驻' }).click()
  await field(page, '店铺名称').fill(shop)
  await field(page, '店铺分类').click()
  await pick(page, '店铺分类', '面馆', '确认')
  await field(page, /^邀请人手机号/).fill('13900000000')
  await field(page, '公司名称').fill('深圳市小满花房有限公司')
  await field(page, '统一社会信用代码').fill('91440300MA5ECA1N7K')
  await tap(page, '立即申请')
  await expect(page.getByText('申请店铺必须绑定微信及支付宝账号')).toBeVisible()
  await field(page, '绑定收款账户').click()
  await bind(page, '微信')
  await bind(page, '支付宝')
  await top(page).getByRole('radio', { name: '支付宝' }).click()
  await tap(page, '完成')
  await expect(field(page, '绑定收款账户')).toHaveValue('支付宝')

  await tap(page, '立即申请')
  await expect(top(page).getByText('请选择营业期限')).toBeVisible()
  await field(page, '营业期限').click()
  const term = page.getByRole('dialog', { name: '营业期限' })
  await term.getByText('下一步').click()
  // the wheel is still turning on confirmation
  const year = term.locator('.van-picker-column').nth(3)
  const finger = (clientY: number) => ({ touches: [{ identifier: 0, clientX: 0, clientY }] })
  await year.dispatchEvent('touchstart', finger(300))
  await year.dispatchEvent('touchmove', finger(180))
  await year.dispatchEvent('touchend')
  await term.getByText('确认').click()
  await expect(field(page, '营业期限')).not.toHaveValue(/2029-12-31/)
  await field(page, '经营地区').click()
  const regions = page.getByRole('dialog', { name: '选择地区' })
  await expect(regions.getByRole('button', { name: '确定' })).toBeEnabled()
  // the cities of another province take their time, and those of the first one still turn
  const release = await holdCalls(page, '**/GetCityList*')
  await regions.getByText('湖南省').click()
  await regions.getByText('珠海市').click()
  await page.waitForTimeout(300)
  release()
  // the wheels keep the city that came with the province
  await pick(page, '选择地区', '天心区', '确定')
  await expect(field(page, '经营地区')).toHaveValue('湖南省 长沙市 天心区')
  await field(page, '店铺位置').click()
  await page.getByRole('dialog', { name: '选择位置' }).getByRole('button', { name: '确定' }).click()
  await tap(page, '立即申请')
  await expect(page.getByText('请输上传营业执照！')).toBeVisible()
  await photograph(page, '营业执照', wide)
  await photograph(page, '门头照')

  await tap(page, '立即申请')
  await expect(page.getByText('邀请人不存在，请核对手机号码')).toBeVisible()
  await expect(field(page, '店铺名称')).toHaveValue(shop)
  await field(page, /^邀请人手机号/).fill('')
  await loseAnswer(page, '**/SaveShop')
  await tap(page, '立即申请')
  await expectPage(page, `${STORE}/audit/audit`)
  await expect(top(page).getByRole('button', { name: '审核中' })).toBeDisabled()
  const place = { ShopLongitude: expect.closeTo(114.05, 1), ShopLatitude: expect.closeTo(22.55, 1) }
  // 1 stands for Alipay
  const sent = { ShopName: shop, ...place, withdrawalAccountType: 1 }
  expect(await ask(page, 'ApplyShop/GetApplyShop')).toMatchObject(sent)
  await tap(page, '返回')
  await expectPage(page, 'pages/pageTab/min')
  const isKept = await page.evaluate(name => JSON.stringify(localStorage).includes(name), '王小满')
  expect(isKept).toBe(false)

  await act(page, shop, '不通过（营业执照不清晰）')
  await tap(page, '创建店铺')
  await tap(page, '0元开店')
  await expect(top(page).getByText('营业执照照片不清晰')).toBeVisible()
  await tap(page, '重新申请')
  // his identity was verified
  await expect(field(page, '姓名')).not.toBeEditable()
  await expectWide(page, '身份证正面照')
  const back = top(page).getByRole('button', { name: '身份证反面照' }).locator('img')
  await expect.poll(() => back.evaluate(photo => (photo as HTMLImageElement).naturalWidth)).toBe(1)
  await top(page).getByRole('checkbox').click()
  await tap(page, '下一步')
  await expect(field(page, '店铺分类')).toHaveValue('面馆')
  await expectWide(page, '营业执照')
  await photograph(page, '营业执照')
  const [{ Id: backCardId }] = await ask(page, 'UserBankCard/GetBankCardList')
  const card = { backCardId, bankCardTypeId: 0, accountName: '王小满', mobile: '13900000000', branchName: '福田支行' }
  for (const bankCardNumber of ['6225887550210001', '6225887550210002'])
    await ask(page, 'UserBankCard/SaveUserBankCark', { ...card, bankCardNumber })
  await field(page, '绑定收款账户').click()
  await top(page).getByRole('radio', { name: /0001$/ }).click()
  await tap(page, '完成')
  await expect(field(page, '绑定收款账户')).toHaveValue(/0001/)
  await tap(page, '重新申请')
  await expectPage(page, `${STORE}/audit/audit`)
  const { List: cards } = await ask(page, 'UserBankCard/GetUserBankCarkPageList')
  const { Id } = cards.find(({ BankCardNumber }: { BankCardNumber: string }) => BankCardNumber.endsWith('0001'))
  const changed = { ShopName: shop, ShopCategory: 202, withdrawalAccountType: 3, WithdrawalAccountNum: Id }
  expect(await ask(page, 'ApplyShop/GetApplyShop')).toMatchObject(changed)
  await tap(page, '返回')

  await go(page, `${STORE}/audit/audit`)
  await expect(top(page).getByRole('button', { name: '审核中' })).toBeDisabled()
  await act(page, shop, '通过')
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await tap(page, '进入店铺')
  await expectPage(page, `${STORE}/myStore/index`)
  await tap(page, '返回')
  await expect(top(page).getByRole('button', { name: '我的店铺' })).toBeVisible()
})

test('a service station is certified', async ({ page, context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: 114.0529, latitude: 22.5461 })
  await signIn(page)
  await go(page, 'pages/pageTab/min')
  await tap(page, '5S站认证')
  const station = `莲花山服务站${newPhone().slice(-6)}`
  await field(page, '姓名').fill('王小满')
  await field(page, '手机号').fill('19900000000')
  await field(page, '站点名称').fill(station)
  await tap(page, '提交')
  await expect(page.getByText('请选择所在地区！')).toBeVisible()
  await field(page, '所在地址').click()
  await pick(page, '选择地区', '南山区', '确定')
  await field(page, '定位详细地址').click()
  await page.getByRole('dialog', { name: '选择位置' }).getByRole('button', { name: '确定' }).click()
  await loseAnswer(page, '**/Add5sStationCertification')
  await tap(page, '提交')
  await expect(top(page).getByText('等待审核')).toBeVisible()
  await tap(page, '返回')

  await act(page, `${station} · 王小满 · 19900000000 · 广东省 深圳市 南山区 · `, '不通过')
  await tap(page, '5S站认证')
  await tap(page, '重新审核')
  await expect(field(page, '站点名称')).toHaveValue('')

  await go(page, 'communityPage/mine/attestationS/resultPage?tyles=1')
  await tap(page, '确认')
  await expectPage(page, 'pages/pageTab/home')
})
