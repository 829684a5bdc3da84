import { shallowRef } from 'vue'
import { valueIn } from '@/mall'
import { scan } from '@/platform/scanner'
import { orNotice } from '@/shell/api/refused'
import { useAction } from '@/shell/page/action'
import { notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { rentalAt } from '@/shell/rental/rentals'
import { useTrips } from '@/shell/rental/riderSession'
import { keepSwap, keptSwap } from '../cabinet/swap'
import { spendable } from '../figures'
import { FROZEN, type RentalOrder } from '../order'
import { askForBattery, type Battery } from './battery'
import { findOffer, type Offer } from './offer'
import { findVehicle, type Vehicle } from './vehicle'

// What the pages of a rented battery have in common, in both generations.

const openCabinet = ({ navigateTo }: Page, deviceno: string, { batteryType: type }: Battery) =>
  navigateTo('navPage/tripPage/temporaryLocker', { deviceno, type })

/** Leads a rider back to the cabinet where he has an unfinished swap. Resolves whether it does. */
async function goesOnSwapping(page: Page, own: Battery) {
  const swap = keptSwap()
  if (!swap || swap.old !== own.batteryId) return false
  const content = '您有一次换电还没有完成，是否继续？'
  if (await page.confirmDialog({ title: '温馨提示', content, confirmText: '继续换电' })) {
    await openCabinet(page, (swap.chosen ?? swap).cabinet!, own)
    return true
  }
  // while he still has his battery he can give up the swap
  if (page.isOnTop() && !swap.isReturned && !swap.chosen) keepSwap()
  return false
}

/** Asks which kind of vehicle the rider has, and opens the page that links it to the battery. */
async function askForVehicle({ path, chooseDialog, navigateTo }: Page) {
  const kind = await chooseDialog({
    title: '温馨提示',
    choices: ['社会车辆', '朔贝车辆'],
    content: '您租赁的电池没有关联车辆，请添加关联车辆，否则会导致电池部分功能无法使用',
  })
  if (kind !== undefined) await navigateTo(rentalAt(path).pages.linkVehicle, { id: kind + 1 })
}

/** Scans the code of another battery, which is then offered to the rider, or of a cabinet, whose page opens. */
async function scanForSwap(page: Page, own?: Battery) {
  const { confirmDialog, alertDialog, isOnTop, navigateTo, path } = page
  const rider = useTrips().userInfo
  // the rental side doesn't always tell all of his money
  const isKnown = [rider.wallet, rider.voucher, rider.member].every(sum => sum !== undefined)
  if (isKnown && spendable(rider) <= 0) {
    if (await confirmDialog({ title: '温馨提示', content: '用户余额不足，请充值' }))
      return void navigateTo(rentalAt(path).pages.topUp)
    notice('余额不足，请充值')
  }
  if (!(await alertDialog('请扫描新电池二维码或暂存柜二维码！'))) return
  const text = await scan(isOnTop).catch(() => '')
  if (!isOnTop()) return
  const [cabinet, batteryId] = [valueIn(text, 'cabinet'), valueIn(text, 'bms')]
  if (batteryId && !cabinet) return findOffer(page, batteryId)
  if (!cabinet) await alertDialog('二维码错误', '温馨提示')
  else if (own?.batteryLabel) await openCabinet(page, cabinet, own)
  else notice('请到门店进行换电！', undefined, 3000)
}

/**
 * The battery of an order and the vehicle that it drives. `show` loads them and asks, once, for what is missing. `swap`
 * lets the rider scan another battery.
 */
export function useOwnBattery(page: Page) {
  const order = shallowRef<RentalOrder>()
  const battery = shallowRef<Battery>()
  const vehicle = shallowRef<Vehicle>()
  let hasAsked = false
  async function show(rented: RentalOrder) {
    void page.loadPart(async () => (vehicle.value = await findVehicle(rented)))
    try {
      battery.value = await askForBattery(rented.number).catch(orNotice())
    } finally {
      // the order can be used without the state of its battery
      order.value = rented
    }
    if (hasAsked || rented.state === FROZEN || !page.isOnTop()) return
    hasAsked = true
    const goesOn = battery.value && (await goesOnSwapping(page, battery.value))
    if (!goesOn && !rented.mutual_bind_number) await askForVehicle(page)
  }
  /** The battery that he has scanned. */
  const offer = shallowRef<Offer>()
  const swap = useAction(async () => (offer.value = await scanForSwap(page, battery.value)))
  return { order, battery, vehicle, offer, show, swap }
}
