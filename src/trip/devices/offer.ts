import { mustHave } from '@/shell/api/call'
import { Refused } from '@/shell/api/errors'
import { during, notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { RentalShop } from '@/shell/rental/riderSession'
import { tripCall } from '@/shell/rental/tripCall'
import { SWAPS_NONE } from '../rentalShop'
import { askForBattery, type Battery } from './battery'

/** A battery that the rider could take in place of his own, and the shop that it belongs to. */
export interface Offer {
  battery: Battery
  shop: RentalShop
}

async function askForOffer(batteryId: string): Promise<Offer | undefined> {
  const answer = await tripCall('/battery/selShopByBatteryId', { batteryId }, { method: 'GET' })
  const shop = mustHave(RentalShop(answer), '未查询到电池所属店铺')
  if (shop.shopState === SWAPS_NONE) return void notice('当前店铺不支持换电池', undefined, 3000)
  const battery = await askForBattery(batteryId)
  return battery ? { battery, shop } : void notice('电池信息为空')
}

/** Looks up a scanned battery. The rider stands before it, so a dialog tells him why he can't have it. */
export const findOffer = ({ alertDialog }: Page, batteryId: string) =>
  during('获取新电池详情', () => askForOffer(batteryId)).catch((error): undefined => {
    if (!(error instanceof Refused)) throw error
    void alertDialog(error.message, '温馨提示')
  })
