import { openSettings } from '@/platform/runtime'
import { scan } from '@/platform/scanner'
import { PhoneError } from '@/platform/standIn'
import { hideLoading, notice, showLoading } from '@/shell/dialogs'
import { isInner } from '@/shell/navigation'
import type { Page } from '@/shell/page'
import { isSignedIn } from '@/shell/session/session'
import { POWER_BANK_ID } from '@/shell/settings'
import { useTrips } from '@/shell/store/riderSession'
import { $http } from '@/shell/tripRequest'
import { tripLogins } from '../home/tripSignIn'
import { readCode, readRecommender, readShop } from './code'
import { goXcx } from './miniProgram'
import { ordersAtShopOf, rentals, signedInRider, type Rental } from './rental'

/** Reads a code with the camera or from a picture; '' when the user cancelled. */
async function readText({ confirmDialog, isOnTop }: Page) {
  try {
    return await scan(isOnTop)
  } catch (error) {
    if (error instanceof PhoneError && error.reason === 'refused') {
      const content = '需要从您的相机或相册获取图片，请在设置界面打开相关权限'
      if (await confirmDialog({ content, confirmText: '设置' })) await openSettings('app')
    }
    return ''
  }
}

/**
 * Scans a code and opens what it stands for. The joining code of a recommender opens nothing: the answer is his
 * id, and the caller shows what he offers.
 */
export async function scanAction(page: Page, generation: keyof typeof rentals): Promise<string | undefined> {
  const text = await readText(page)
  if (!text || !page.isOnTop()) return
  const pUserID = readRecommender(text)
  if (pUserID === undefined) await isWay(page, text, rentals[generation])
  return pUserID
}

async function isWay(page: Page, text: string, rental: Rental) {
  const { kind, value } = readCode(text)
  switch (kind) {
    case 'rentalShop': {
      const { shopId, merchantId } = readShop(value)
      if (merchantId) void bindShopAcheviment(merchantId)
      return getShopInfo(page, shopId)
    }
    case 'chargingPile':
      return page.navigateTo(`trip/subPackages/Charging_pile_info/Charging_pile_info?chargerId=${value}`)
    case 'bike':
      return getCarInFo(page, value, rental)
    case 'battery':
      return getBatteryShop(page, value)
    case 'group':
      return bindVoUser(page, value)
    case 'powerBank':
      if (await page.confirmDialog({ title: '提示', content: '即将打开充电宝微信小程序？' }))
        await goXcx(page, POWER_BANK_ID)
      return
    case 'page':
      return openPage(page, value)
  }
}

/** Anybody can print a code: it opens no page that acts for the person. */
const openPage = async ({ navigateTo }: Page, address: string) =>
  (await isInner(address)) ? notice('识别二维码失败') : navigateTo(address).catch(() => notice('识别二维码失败'))

/** The rider who scans. His sign-in to the rental side may still be under way, or has failed before. */
async function findRider() {
  if (!signedInRider() && isSignedIn()) await tripLogins(true).catch(() => {})
  return signedInRider()
}

/** The same for what only a rider can do: whoever is none yet is offered to sign in. */
async function needRider({ confirmDialog, navigateTo }: Page) {
  const rider = await findRider()
  if (!rider && (await confirmDialog({ content: '登录即可绑定店铺，是否去登录？' })))
    await navigateTo('pages/login/login')
  return rider
}

async function bindShopAcheviment(salesman: string) {
  const id = (await findRider())?.userInfo.id
  if (!id) return
  const request = { url: '/MemberUser/updateSalesman', method: 'POST', data: { id, salesman } }
  const answer = await $http(request).catch(() => undefined)
  if (answer && !answer.data.success) notice(answer.data.msg)
}

async function getShopInfo({ navigateTo }: Page, shopId: string) {
  if (!shopId) return
  showLoading('获取店铺中')
  const request = { url: '/merchantShop/selectByShopId', method: 'POST', data: { shopId } }
  const answer = await $http(request).catch(() => undefined)
  setTimeout(hideLoading, 700)
  if (!answer?.data.success) return notice('出错啦')
  useTrips().commitShop(answer.data.data)
  await navigateTo('trip/pages/shop_copy/shop_copy')
}

/** An e-bike: its packages for a new rider, the rented one for who has one, otherwise its shop. */
async function getCarInFo(page: Page, carId: string, rental: Rental) {
  const { navigateTo, confirmDialog } = page
  const rider = await needRider(page)
  if (!rider) return
  const found = await ordersAtShopOf({ url: '/bike/selectShopByCode', data: { id: carId } }, 1, rental, rider)
  if (!found) return
  if (!found.orders.length) return navigateTo(rental.packages)
  if (!found.orders.some(order => order.state === 2)) return navigateTo(rental.shop, { shopId: found.shopId })
  if (await confirmDialog({ content: '当前有正在租赁的车辆，是否去查看' })) await navigateTo(rental.bikes)
}

async function getBatteryShop(page: Page, batteryId: string) {
  if (!batteryId) return notice('当前二维码未获取到电池id')
  const rider = await needRider(page)
  if (!rider) return
  const lookup = { url: '/battery/selShopByBatteryId', data: { batteryId } }
  if (await ordersAtShopOf(lookup, 2, rentals.newer, rider))
    await page.navigateTo('trip/pages/rentBatteryMeal/rentBatteryMeal')
}

/** Makes the rider a member of the group whose card this is. */
async function bindVoUser(page: Page, virtualId: string) {
  const userId = (await needRider(page))?.userInfo.id
  if (!userId) return
  try {
    const request = { url: '/MemberGroup/update', method: 'POST', data: { userId, virtualId } }
    const { success, msg } = (await $http(request)).data
    if (!success) return notice(msg)
  } catch (error) {
    return notice(`出错啦${(error as { errMsg?: string }).errMsg ?? ''}`)
  }
  await page.alertDialog('绑定成功', '温馨提示')
  await page.navigateTo('pages/login/login')
}
