import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { expect } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { agree, expectPage, holdCalls, loseCall, open, signIn, tap, top } from './person'
import { test } from './phone/phone'
import { enterAsRider } from './rider'

test.use({ permissions: ['geolocation'], geolocation: { latitude: 23.13, longitude: 113.26 } })

test('whoever looks for a city before the shops nearby are there sees those of the city, and what they charge', async ({
  page,
}) => {
  await signIn(page)
  const release = await holdCalls(page, '**/selectShopList')
  const nearby = page.waitForRequest('**/selectShopList')
  await open(page, 'navPage/tripPage/areaChose')
  await nearby
  await top(page).getByLabel('城市').fill('深圳')
  await page.keyboard.press('Enter')
  release()
  const shops = top(page).getByRole('article')
  await expect(top(page).getByRole('heading', { name: '附近店铺 深圳市' })).toBeVisible()
  // they lie in several districts
  await expect(shops.filter({ hasText: '朔贝出行国贸店' })).not.toContainText('当前店铺不可换电')
  await expect(shops.filter({ hasText: '骑士之家科技园店' })).toContainText('当前店铺不可换电')

  // nobody takes the shops of one city for those of another
  await page.route('**/v3/geocode/geo*', route => route.fulfill({ json: { status: '1', geocodes: [] } }), { times: 1 })
  await top(page).getByLabel('城市').fill('亚特兰蒂斯')
  await page.keyboard.press('Enter')
  await expect(top(page).getByText('暂时找不到“亚特兰蒂斯”')).toBeVisible()
  await expect(shops).toHaveCount(0)
  await top(page).getByLabel('城市').fill('深圳')
  await page.keyboard.press('Enter')

  await tap(page, /朔贝出行国贸店/)
  await expectPage(page, 'navPage/tripPage/shopHome')
  await top(page).getByRole('tab', { name: '租车计费' }).click()
  await expect(top(page).getByRole('listitem').first()).toHaveText(/200元预授权.*超时按3.5元每小时收费2.5元\/小时/)
  await top(page).getByRole('tab', { name: '活动' }).click()
  await expect(top(page).getByText('相当于充值100元得120元')).toBeVisible()
  await top(page).getByRole('button', { name: '领券' }).first().click()
  await expect(page.getByRole('alertdialog')).toContainText('请到店铺扫码参加本次活动')
})

test('a complaint that gets lost stays as it was written, and goes out with the next try', async ({ page }) => {
  await signIn(page)
  await open(page, 'navPage/tripPage/commonProblem')
  await top(page).getByRole('tab', { name: '其他问题' }).click()
  await tap(page, '客服的工作时间是？')
  await expect(top(page).getByText('客服热线每天 09:00 至 21:00 接听')).toBeVisible()

  await open(page, 'navPage/tripPage/complaintSuggestion')
  await tap(page, /问题类型/)
  await page.getByRole('dialog').getByText('其他问题').click()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await top(page).getByPlaceholder('问题描述').fill('刹车不灵')
  await top(page).getByPlaceholder('姓名').fill('小明')
  await top(page).getByPlaceholder('电话').fill('16912345678')
  await tap(page, '提 交')
  await expect(page.getByText('请选择一张能说明问题的照片上传').last()).toBeVisible()
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '添加图片')
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer: await page.screenshot() })

  await loseCall(page, '**/addComplaint')
  await tap(page, '提 交')
  await agree(page, '可能已经成功')
  await tap(page, '提 交')
  await expect(page.getByText('提交成功')).toBeVisible()
  await expectPage(page, 'navPage/tripPage/problemDetail')
})

test('an invitation goes to WeChat as a picture, whose code names the rider', async ({ page, phone }) => {
  const { ask } = await enterAsRider(page)
  await phone.open('navPage/tripPage/myCode')
  await tap(page, '分享海报')
  await tap(page, '微信朋友圈')
  const imageUrl = expect.stringMatching(/^data:image\/png;base64,/)
  await expect.poll(() => phone.called('CapacitorWechat.share')).toMatchObject([{ type: 'image', scene: 1, imageUrl }])
  await expect(page.getByRole('dialog', { name: '分享' })).toBeHidden()

  const [{ imageUrl: image }] = phone.called('CapacitorWechat.share')
  const wasmBinary = readFileSync(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
  prepareZXingModule({ overrides: { wasmBinary: wasmBinary.buffer as ArrayBuffer } })
  const [{ text }] = await readBarcodes(Buffer.from(image.split(',')[1], 'base64'))
  const { id } = await ask('/MemberUser/getUserById')
  expect(text).toMatch(new RegExp(`/mycode\\?inviteId=${id}$`))

  // on Android the thumbnail is made of the whole picture, and WeChat takes 64 KB
  const thumbnail = await page.evaluate(async src => {
    const picture = Object.assign(new Image(), { src })
    await picture.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: picture.width, height: picture.height })
    canvas.getContext('2d')!.drawImage(picture, 0, 0)
    return canvas.toDataURL('image/jpeg', 0.9)
  }, image)
  expect(Buffer.from(thumbnail.split(',')[1], 'base64').length).toBeLessThan(64 * 1024)
})
