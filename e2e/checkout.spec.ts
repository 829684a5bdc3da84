import { expect, type Page, test } from '@playwright/test'
import { agree, ask, expectPage, go, holdCalls, loseAnswer, loseCall, signIn, tap, top } from './person'

async function addToCart(page: Page, productId: string, told = '加入购物车成功') {
  await go(page, `pages/goodsDetail/goodsDetail?productId=${productId}`)
  await top(page).getByRole('button', { name: '加入购物车' }).click()
  await page.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: '加入购物车' }).click()
  await expect(page.getByText(told)).toBeVisible()
}

async function addAddress(page: Page, receiver: string, address: string) {
  await tap(page, '添加收货地址')
  await top(page).getByPlaceholder('请输入姓名').fill(receiver)
  await top(page).getByPlaceholder('请输入手机号').fill('+86 138 0013 8000')
  await top(page).getByPlaceholder('请选择所在地区').click()
  const regions = page.getByRole('dialog', { name: '选择地区' })
  await regions.getByText('南山区').click()
  await regions.getByRole('button', { name: '确定' }).click()
  await top(page).getByPlaceholder('请输入详细地址').fill(address)
  await tap(page, '保存')
}

test('goods of two shops are paid for at the price that the cart and the order show', async ({ page }) => {
  await signIn(page)
  // isn't ordered, and its response gets lost; other goods go in without a question
  await loseAnswer(page, '**/CartProduct/AddCartProduct')
  await addToCart(page, 'p10', '没有收到结果')
  await agree(page, '可能已经加入购物车')
  await addToCart(page, 'p14')
  await addToCart(page, 'p6')
  await top(page).getByRole('button', { name: '购物车', exact: true }).click()

  const mouse = top(page).getByRole('listitem', { name: '静音无线鼠标' })
  await mouse.getByRole('button', { name: '修改数量' }).click()
  // the keyboard covers half of the screen and scrolls the page
  const quantity = mouse.getByLabel('数量', { exact: true })
  await quantity.fill('3')
  await page.setViewportSize({ width: 375, height: 400 })
  await top(page).evaluate(list => list.scrollBy(0, 100))
  await page.waitForTimeout(100)
  await expect(quantity).toHaveValue('3')
  await page.setViewportSize({ width: 375, height: 812 })
  // a lost response unticks nothing
  await loseAnswer(page, '**/CartProduct/UpdateCart')
  await mouse.getByRole('checkbox').click()
  await top(page).getByRole('listitem', { name: '赣南脐橙' }).getByRole('checkbox').click()
  await expect(top(page).getByText('合计:￥284.70')).toBeVisible()
  // ordering waits until the server has the changed quantity
  const saveQuantity = await holdCalls(page, '**/CartProduct/UpdateCart')
  await quantity.fill('2')
  await tap(page, '结算(4)')
  await page.waitForTimeout(300)
  await expectPage(page, 'pages/car/car')
  saveQuantity()

  await page.getByRole('button', { name: '确定' }).click()
  await addAddress(page, '李雷', '幸福路8号')
  await top(page).getByText('李雷').click()

  const [mice, oranges] = ['朔贝数码旗舰店', '鲜果直达'].map(name => top(page).getByRole('region', { name }))
  // less the coupon of 5 and 8 for carbon points; the fruit shop takes 8 for delivery
  await expect(mice.getByText('小计：￥146.80')).toBeVisible()
  await expect(oranges.getByText('小计：￥53.00')).toBeVisible()
  // the only coupon is used for the other shop
  await oranges.getByRole('button', { name: '优惠券(1)' }).click()
  await expect(page.getByText('暂无可用优惠券')).toBeVisible()
  await mice.getByRole('button', { name: '优惠券(1)' }).click()
  await page.getByRole('button', { name: '取消使用' }).click()
  await expect(top(page).getByText('合计：￥204.80')).toBeVisible()
  await oranges.getByRole('button', { name: '优惠券(1)' }).click()
  await page.getByRole('button', { name: '使用', exact: true }).click()
  await expect(page.getByText('优惠券满49元可以使用')).toBeVisible()
  await page.getByRole('dialog', { name: '优惠券' }).locator('.van-popup__close-icon').click()
  await mice.getByRole('button', { name: '优惠券(1)' }).click()
  await page.getByRole('button', { name: '使用', exact: true }).click()

  // changing the address keeps the choices
  await mice.getByLabel('订单备注').fill('周末送货')
  await top(page).getByText('李雷').click()
  await addAddress(page, '韩梅梅', '幸福路9号')
  const addresses = top(page).getByRole('listitem')
  await addresses.filter({ hasText: '韩梅梅' }).getByRole('button', { name: '编辑' }).click()
  await top(page).getByPlaceholder('请输入详细地址').fill('幸福路10号')
  await tap(page, '保存')
  await expect(addresses).toHaveText([/李雷.*幸福路8号/, /韩梅梅.*幸福路10号/])
  // ordering waits for the chosen address, also when it can't be loaded
  const release = await holdCalls(page, '**/GetDeliveryAddressesList')
  await loseCall(page, '**/GetDeliveryAddressesList')
  await top(page).getByText('韩梅梅').dblclick()
  const [submit, reload] = ['提交订单', '重新加载'].map(name => top(page).getByRole('button', { name }))
  await reload.waitFor()
  await expect(submit).toBeDisabled()
  await reload.click()
  await expect(submit).toBeDisabled()
  release()
  await expect(mice.getByLabel('订单备注')).toHaveValue('周末送货')
  await expect(top(page).getByText('合计：￥199.80')).toBeVisible()
  await submit.click()
  // the back key doesn't close the offer
  const decline = page.getByRole('button', { name: '狠心拒绝' })
  await decline.waitFor()
  await page.goBack()
  await decline.click()

  await expect(top(page).getByText('￥199.80')).toBeVisible()
  await top(page).getByRole('button', { name: '确认支付' }).click()
  await page.getByRole('button', { name: '确认付款' }).click()
  await expect(top(page).getByText('实付款：￥146.8')).toBeVisible()
  await expect(top(page).getByText('实付款：￥53')).toBeVisible()
  await expect(top(page).getByRole('article').getByText('待发货', { exact: true })).toHaveCount(2)
  await expect(top(page).getByRole('article')).toHaveCount(2)

  const { List: orders } = await ask(page, 'Orders/GetOrdersList', { orderStatus: 0 })
  const sent = { Receiver: '韩梅梅', MobilePhone: '13800138000', City: '深圳市', Area: '南山区', Address: '幸福路10号' }
  expect(orders).toMatchObject([
    {
      ...sent,
      AmountSubTotal: 53,
      OrderRemarks: '无',
      OrderProductResultList: [{ ProductSpecsId: 'p14-1', Quantity: 1 }],
    },
    {
      ...sent,
      AmountSubTotal: 146.8,
      OrderRemarks: '周末送货',
      OrderProductResultList: [{ ProductSpecsId: 'p6-1', Quantity: 2 }],
    },
  ])
  const { ProductCartResult: left } = (await ask(page, 'CartProduct/GetCartProductList')).ProductList
  expect(left).toMatchObject([{ ProductCartList: [{ ProductSpecsId: 'p10-1' }] }])

  await go(page, 'communityPage/mine/address/address')
  await addresses.filter({ hasText: '韩梅梅' }).getByRole('radio').click()
  await expect(addresses).toHaveText([/韩梅梅/, /李雷/])
  await addresses.filter({ hasText: '李雷' }).getByRole('button', { name: '删除' }).click()
  await agree(page, '你确定要删除该地址吗')
  await expect(addresses).toHaveCount(1)
  const stored = await ask(page, 'AddressBase/GetDeliveryAddressesList')
  expect(stored).toMatchObject([{ ...sent, IsDefault: true }])

  // blanks go from what he types, not from what is stored
  const Address = '幸福路10号 501'
  await ask(page, 'AddressBase/UpdateDeliveryAddress', { ...stored[0], Address })
  await tap(page, '编辑')
  await expect(top(page).getByPlaceholder('请输入详细地址')).toHaveValue(Address)
})
