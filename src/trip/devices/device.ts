import gcoord from 'gcoord'
import { showInMapApp } from '@/platform/otherApps'
import { notice } from '@/shell/dialogs'
import { once } from '@/shell/once'
import type { Page } from '@/shell/page'
import { ensureRider, theRider, tripLogins } from '@/shell/rider'
import { useTrips } from '@/shell/store/riderSession'
import { $http, refusal } from '@/shell/tripRequest'
import { readOrder, type RentalOrder } from '../rentalOrders'

/**
 * The order whose e-bike (1) or battery (2) the rider has. Whoever has none, or the other one, is told and led back.
 * `question` is for visitors.
 */
export async function findRental(page: Page, dtype: 1 | 2, question?: string): Promise<RentalOrder | undefined> {
  if (!(await ensureRider(page, question))) return void (await page.navigateBack())
  const { id } = await theRider()
  // this one says yes to a sign-in that has lapsed
  const { ok: hasLapsed } = await $http('/MemberGroup/selectByVirtualId', { virtualId: id })
  if (hasLapsed) await tripLogins(true)
  const { ok, msg, data } = await $http<RentalOrder | null>('/MealOrderController/equipment', { id })
  if (!ok) throw refusal(msg)
  const order = data && readOrder(data)
  if (order?.dtype === dtype) return order
  const [own, other] = dtype === 1 ? ['车辆', '电池'] : ['电池', '车辆']
  notice(order ? `有${other}订单在使用` : `未查询到${own}订单`)
  page.after(1000, page.navigateBack)
}

/** From so many hours on the rider hears that his money runs out. */
const SOON = 72
const MOMENT = 2000

/** When the order ends. With `warns` the rider hears a moment later if his money doesn't last until then. */
export async function findEnd(page: Page, orderId: string, warns: boolean): Promise<string> {
  const { ok, msg, data } = await $http('/MealOrderController/expiryTime', { orderId })
  if (!ok || !data) {
    notice(msg)
    return ''
  }
  const hours = Number(data.duration ?? NaN)
  if (warns && hours <= SOON)
    page.after(MOMENT, () =>
      page.alertDialog(
        hours <= 0
          ? '您的余额不足以支付订单费用，已经开始扣押金，请及时充值'
          : `您的订单${hours}小时后开始扣押金，请及时充值!`,
        '温馨提示',
      ),
    )
  return data.date ?? ''
}

/** From here on the rider rents another battery. */
export const changeBattery = (deviceid: string, shop: string | number) =>
  once(
    `swap to ${deviceid}`,
    () => $http('/RelationBattery', { deviceid, shop }),
    async () => {
      const answer = await $http('/MealOrderController/equipment', { id: useTrips().userInfo.id })
      return answer.data?.number === deviceid ? answer : undefined
    },
  )

/** Shows in a map app where a device says that it stands. */
export function showDevice(name: string, { lat, lng }: { lat?: string | number; lng?: string | number }) {
  if (!Number(lat) || !Number(lng)) return notice('暂未获取到设备位置')
  const [longitude, latitude] = gcoord.transform([Number(lng), Number(lat)], gcoord.BD09, gcoord.GCJ02)
  return showInMapApp({ name, longitude, latitude })
}

/** Unlocks or locks an e-bike. What has become of a command without an answer, only its lock can tell. */
export const moveBikeLock = (scanCode: string, open: boolean) =>
  $http(
    open ? '/bike/getUnlocking' : '/bike/getShut',
    { scanCode },
    { method: 'GET', lost: '没有收到车辆的回应，请查看车锁后再试' },
  )

/** Whether so little time has passed since a command that another one has to wait. A clock that was turned back keeps nobody waiting. */
export function isTooSoon(last: number, pause: number) {
  const passed = Date.now() - last
  const tooSoon = passed >= 0 && passed < pause
  if (tooSoon) notice('请不要频繁操作')
  return tooSoon
}
