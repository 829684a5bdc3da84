import { openAppSettings } from '@/platform/runtime'
import { scan } from '@/platform/scanner'
import { PhoneError } from '@/platform/standIn'
import { alertDialog, confirmDialog, hideLoading, notice, showLoading } from '@/shell/dialogs'
import { navigateTo } from '@/shell/navigation'
import { openLogin } from '@/shell/session/session'
import { POWER_BANK_ID } from '@/shell/settings'
import { useTrips } from '@/shell/store/riderSession'
import { $http } from '@/shell/tripRequest'
import { readCode, readRecommender, readShop } from './code'
import { goXcx } from './miniProgram'
import { ordersAtShopOf, rentals, riderId, type Rental } from './rental'

/** Reads a code with the camera or from a picture; '' when the user cancelled. */
async function readText() {
  try {
    return await scan()
  } catch (error) {
    if (error instanceof PhoneError && error.reason === 'refused') {
      const content = '需要从您的相机或相册获取图片，请在设置界面打开相关权限'
      if (await confirmDialog({ content, confirmText: '设置' })) await openAppSettings()
    }
    return ''
  }
}

/**
 * Scans a code and opens what it stands for. The joining code of a recommender opens nothing: the answer is his
 * id, and the caller shows what he offers.
 */
export async function scanAction(generation: keyof typeof rentals): Promise<string | undefined> {
  const text = await readText()
  if (!text) return
  const pUserID = readRecommender(text)
  if (pUserID === undefined) await isWay(text, rentals[generation])
  return pUserID
}

async function isWay(text: string, rental: Rental) {
  const { kind, value } = readCode(text)
  switch (kind) {
    case 'rentalShop': {
      const { shopId, merchantId } = readShop(value)
      if (merchantId) void bindShopAcheviment(merchantId)
      return getShopInfo(shopId)
    }
    case 'chargingPile':
      return navigateTo(`trip/subPackages/Charging_pile_info/Charging_pile_info?chargerId=${value}`)
    case 'bike':
      return getCarInFo(value, rental)
    case 'battery':
      return getBatteryShop(value)
    case 'group':
      return bindVoUser(value)
    case 'powerBank':
      if (await confirmDialog({ title: '提示', content: '即将打开充电宝微信小程序？' })) await goXcx(POWER_BANK_ID)
      return
    case 'page':
      return navigateTo(value).catch(() => notice('识别二维码失败'))
  }
}

async function bindShopAcheviment(salesman: string) {
  const request = { url: '/MemberUser/updateSalesman', method: 'POST', data: { id: riderId(), salesman } }
  const answer = await $http(request).catch(() => undefined)
  if (answer && !answer.data.success) notice(answer.data.msg)
}

async function getShopInfo(shopId: string) {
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
async function getCarInFo(carId: string, rental: Rental) {
  const found = await ordersAtShopOf({ url: '/bike/selectShopByCode', data: { id: carId } }, 1, rental)
  if (!found) return
  if (!found.orders.length) return navigateTo(rental.packages)
  if (!found.orders.some(order => order.state === 2)) return navigateTo(rental.shop, { shopId: found.shopId })
  if (await confirmDialog({ content: '当前有正在租赁的车辆，是否去查看' })) await navigateTo(rental.bikes)
}

async function getBatteryShop(batteryId: string) {
  if (!batteryId) return notice('当前二维码未获取到电池id')
  const found = await ordersAtShopOf({ url: '/battery/selShopByBatteryId', data: { batteryId } }, 2, rentals.newer)
  if (found) await navigateTo('trip/pages/rentBatteryMeal/rentBatteryMeal')
}

/** Makes the rider a member of the group whose card this is. */
async function bindVoUser(virtualId: string) {
  try {
    const request = { url: '/MemberGroup/update', method: 'POST', data: { userId: riderId(), virtualId } }
    const { success, msg } = (await $http(request)).data
    if (!success) return notice(msg)
  } catch (error) {
    return notice(`出错啦${(error as { errMsg?: string }).errMsg ?? ''}`)
  }
  await alertDialog('绑定成功', '温馨提示')
  await openLogin()
}
