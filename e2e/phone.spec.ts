import { expect, type Page } from '@playwright/test'
import { toDataURL } from 'qrcode'
import { expectPage, newPhone, open, signIn, tap, top } from './person'
import { never, type Phone, test } from './phone/phone'

const MOUSE = 'pages/goodsDetail/goodsDetail?productId=p6'
const dialog = (page: Page, name: string) => page.getByRole('dialog', { name })

/** Taps a button that asks another app. */
async function ask(page: Page, phone: Phone, button: string, call: string, answer: unknown) {
  phone.answer(call, answer)
  const { length } = phone.called(call)
  await tap(page, button)
  await expect.poll(() => phone.called(call)).toHaveLength(length + 1)
}

/** Makes an order that is to be paid. */
async function order(page: Page) {
  const Token = await page.evaluate(() => JSON.parse(localStorage.getItem('Token')!))
  const call = async (path: string, data: object = {}) =>
    (await (await page.request.post(`/api/${path}`, { headers: { Token }, data })).json()).Data
  const place = { provinceCode: '440000', cityCode: '440300', areaCode: '440305', address: '科技园1号' }
  await call('AddressBase/AddDeliveryAddress', { receiver: '小明', mobilePhone: newPhone(), ...place })
  const [{ DeliveryId }] = await call('AddressBase/GetDeliveryAddressesList')
  await call('Orders/AddOrders', { deliveryId: DeliveryId, productSpecsId: 'p6-1', number: 1 })
}

for (const platform of ['android', 'ios'] as const)
  test.describe(platform, () => {
    test.use({ platform })

    test('who refused WeChat or came back from it without a word still signs in with it', async ({ page, phone }) => {
      await open(page, '')
      await phone.open('pages/login/login')
      await top(page).getByRole('checkbox').click()
      const authorise = (answer: unknown) => ask(page, phone, '微信登录', 'CapacitorWechat.auth', answer)
      await authorise(new Error('User cancelled'))
      await authorise(never)
      await phone.comeBack()
      // another app answers in its place
      await authorise({ code: `wechat:${newPhone()}`, state: 'login' })
      await authorise(({ state }: { state: string }) => ({ code: `wechat:${newPhone()}`, state }))
      await expect(top(page).getByRole('button', { name: '确认绑定' })).toBeVisible()
    })

    /**
     * Sets what Alipay says, once something has been done with the text that it was handed. An iPhone asks by an address
     * and is told by another one, both of which lead nowhere on Android.
     */
    function alipaySays(
      phone: Phone,
      answer: { resultStatus: string; result: string },
      before: (signed: string) => Promise<void> = async () => {},
    ) {
      phone.answer('Alipay.signIn', answer)
      phone.answer('Alipay.pay', ({ order }: { order: string }) => before(order).then(() => answer))
      phone.answer('AppLauncher.openUrl', async ({ url }: { url: string }) => {
        if (platform === 'android') return { completed: false }
        await before(JSON.parse(decodeURIComponent(url.split('?')[1])).dataString)
        const { resultStatus: ResultStatus, result } = answer
        const memo = encodeURIComponent(JSON.stringify({ memo: { ResultStatus, result } }))
        return { completed: await phone.tell('App.appUrlOpen', { url: `ftsymv999861263://safepay/?${memo}` }) }
      })
    }

    test('who refused to sign in with Alipay still signs in with it', async ({ page, phone }) => {
      await open(page, '')
      await phone.open('pages/login/login')
      await top(page).getByRole('checkbox').click()
      alipaySays(phone, { resultStatus: '6001', result: '' })
      await tap(page, '支付宝登录')
      await expect(page.getByText('授权失败')).toBeVisible()
      const result = `success=true&auth_code=alipay:${newPhone()}&result_code=200`
      alipaySays(phone, { resultStatus: '9000', result })
      await tap(page, '支付宝登录')
      await expect(top(page).getByRole('button', { name: '确认绑定' })).toBeVisible()
    })

    test('who cancelled a payment in Alipay pays there later', async ({ page, phone }) => {
      await signIn(page)
      await order(page)
      await phone.open('shopPage/orderModule/order')
      await tap(page, '付款')
      await top(page).getByRole('radio', { name: '支付宝', exact: true }).click()
      alipaySays(phone, { resultStatus: '6001', result: '' })
      await tap(page, '确认支付')
      await expect(page.getByText('支付失败')).toBeVisible()
      alipaySays(phone, { resultStatus: '9000', result: '' }, async signed => {
        await page.request.post('/pay/settle', { data: { order: signed } })
      })
      await tap(page, '确认支付')
      await expect(top(page).getByText('待发货').last()).toBeVisible()
    })

    test('who refused to pay in WeChat or came back without a word pays there later', async ({ page, phone }) => {
      // servers may write the time as a number, which the sheet doesn't read, and the whole as a text
      await page.route('**/Pay/AddPayOutOrder', async route => {
        const answer = await (await route.fetch()).json()
        const param = answer.Data.WxPayParam
        param.timestamp = Number(param.timestamp)
        if (platform === 'ios') answer.Data.WxPayParam = JSON.stringify(param)
        await route.fulfill({ json: answer })
      })
      await signIn(page)
      await order(page)
      await phone.open('shopPage/orderModule/order')
      await tap(page, '付款')
      await top(page)
        .getByRole('radio', { name: /微信支付/ })
        .click()

      const pay = (answer: unknown) => ask(page, phone, '确认支付', 'CapacitorWechat.sendPaymentRequest', answer)
      await pay(new Error('User cancelled'))
      await expect(page.getByText('支付失败')).toBeVisible()
      await pay(never)
      await phone.comeBack()
      const paid = pay(({ prepayId }: { prepayId: string }) =>
        page.request.post('/pay/settle', { data: { order: { prepayid: prepayId } } }).then(() => {}),
      )
      await page.getByRole('button', { name: '再付一次' }).click()
      await paid
      await expect(top(page).getByText('待发货').last()).toBeVisible()
    })

    test('a shop is sent a photo', async ({ page, phone }) => {
      await signIn(page)
      await phone.open(MOUSE)
      await tap(page, '客服')
      await top(page).locator('form').getByRole('button', { name: '更多' }).click()
      const chooser = page.waitForEvent('filechooser')
      await tap(page, '图片')
      // an iPhone asks by itself where the picture comes from
      if (platform === 'android') await page.getByRole('button', { name: '拍摄' }).click()
      await phone.leaveApp()
      await (await chooser).setFiles({ name: '1.jpg', mimeType: 'image/jpeg', buffer: await page.screenshot() })
      await phone.comeBack()
      const photo = top(page).getByRole('button', { name: '查看图片' }).locator('img')
      await expect.poll(() => photo.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
    })

    test('a product counts as shared when it went out', async ({ page, phone }) => {
      const rewards: string[] = []
      page.on('request', request => request.url().includes('ShareProductReturn') && rewards.push(request.url()))
      await signIn(page)
      await phone.open(MOUSE)
      await tap(page, '分享')
      const share = (answer: unknown) => ask(page, phone, '微信好友', 'CapacitorWechat.share', answer)
      await share(new Error('User cancelled'))
      await share(never)
      await phone.comeBack()
      await expect(dialog(page, '分享')).toBeVisible()
      expect(rewards).toEqual([])
      await share({})
      await expect(dialog(page, '分享')).toBeHidden()
      expect(rewards).toHaveLength(1)
      const link = expect.stringContaining(MOUSE)
      expect(phone.called('CapacitorWechat.share')[0]).toMatchObject({ type: 'link', scene: 0, link })
    })

    test('the way to a shop is shown by the map app that the phone has', async ({ page, phone }) => {
      await signIn(page)
      await phone.open('navPage/localityPage/map')
      await expect(top(page).locator('.leaflet-tile-loaded').first()).toBeVisible()
      phone.answer('AppLauncher.openUrl', ({ url }: { url: string }) => ({ completed: url.startsWith('baidumap:') }))
      await tap(page, '导航到店')
      const schemes = () => phone.called('AppLauncher.openUrl').map(({ url }) => url.split(':')[0])
      await expect.poll(schemes).toEqual([platform === 'ios' ? 'iosamap' : 'androidamap', 'baidumap'])
    })
  })

test.describe('an iPhone', () => {
  test.use({ platform: 'ios' })

  test('signs a person in with Apple, who may say no first', async ({ page, phone }) => {
    await open(page, '')
    await phone.open('pages/login/login')
    const authorise = (answer: unknown) => ask(page, phone, 'Apple登录', 'AppleSignIn.signIn', answer)
    await authorise(Object.assign(new Error('Sign in was canceled.'), { code: 'SIGN_IN_CANCELED' }))
    // he knows what he has done
    await page.waitForTimeout(300)
    await expect(page.getByText('Sign in was canceled.')).toBeHidden()
    await authorise(new Error('Sign in failed.'))
    await expect(page.getByText('Sign in failed.')).toBeVisible()
    const user = `apple:${newPhone()}`
    const told = page.waitForRequest('**/Login/AppleLogin')
    await authorise({ authorizationCode: 'code', idToken: user, user, email: null, givenName: null, familyName: null })
    expect((await told).postDataJSON()).toMatchObject({ identityToken: user, openId: user })
    await expect(top(page).getByRole('button', { name: '确认绑定' })).toBeVisible()
  })
})

test('who has paid in the browser gets to his order, also when the server does not name the payment', async ({
  page,
  phone,
}) => {
  await page.route('**/Pay/AddPayOutOrder', async route => {
    const answer = await (await route.fetch()).json()
    delete answer.Data.PayOrderID
    await route.fulfill({ json: answer })
  })
  await signIn(page)
  await order(page)
  await phone.open('shopPage/orderModule/order')
  await tap(page, '付款')
  await top(page).getByRole('radio', { name: '支付宝网页支付' }).click()
  await tap(page, '确认支付')
  await expect.poll(() => phone.called('AppLauncher.openUrl')).toHaveLength(1)
  const [{ url }] = phone.called('AppLauncher.openUrl')
  await page.request.post(`/pay/alipay/${new URL(url).searchParams.get('sendMsg')}`)
  await tap(page, '已完成支付')
  await expect(top(page).getByText('待发货').last()).toBeVisible()
})

test('who keeps the camera from the app is led to the setting', async ({ page, phone }) => {
  await signIn(page)
  await phone.open(MOUSE)
  await tap(page, '客服')
  await top(page).locator('form').getByRole('button', { name: '更多' }).click()
  await tap(page, '图片')
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '拍摄' }).click()
  await (await chooser).element().dispatchEvent('cancel')
  await page.getByRole('button', { name: '设置' }).click()
  await expect.poll(() => phone.called('NativeSettings.open')).toHaveLength(1)
})

test('the camera reads a code, and the app opens what it stands for', async ({ page, phone }) => {
  await signIn(page)
  phone.answer('web.camera', toDataURL(`https://phone.test/#/${MOUSE}`, { width: 400 }))
  // the file that reads codes is lost for a second, and not asked for again and again
  let asked = 0
  let isLost = true
  await page.route('**/assets/codeWorker-*', route => (asked++, isLost ? route.abort() : route.fallback()))
  await page.getByRole('button', { name: '扫一扫' }).click()
  await expect.poll(() => asked).toBe(1)
  await page.waitForTimeout(1000)
  expect(asked).toBe(1)
  isLost = false
  await expectPage(page, 'pages/goodsDetail/goodsDetail')
})

test('the back key closes what lies on top, and leaves the app from the home tab', async ({ page, phone }) => {
  await signIn(page)
  await phone.open(MOUSE)
  await tap(page, '分享')
  await expect(dialog(page, '分享')).toBeVisible()
  await phone.backKey()
  await expect(dialog(page, '分享')).toBeHidden()
  // closing a web page leads to the page below it
  await phone.open(`navPage/codePage/webview?viewUrl=${encodeURIComponent('https://outside.example/')}`)
  await expect.poll(() => phone.called('InAppBrowser.openInWebView')).toHaveLength(1)
  await phone.tell('InAppBrowser.browserClosed', {})
  await expectPage(page, 'pages/goodsDetail/goodsDetail')
  await phone.backKey()
  await expectPage(page, 'pages/pageTab/home')
  expect(phone.called('App.exitApp')).toEqual([])
  await phone.backKey()
  expect(phone.called('App.exitApp')).toHaveLength(1)
})
