import { during, notice } from '@/shell/page/dialogs'
import type { Page } from '@/shell/page/page'
import { $http } from '@/shell/api/tripRequest'
import type { RentalShop } from '@/shell/store/riderSession'
import { SWAPS_NONE } from '../rentalShop'
import { askForBattery, type Battery } from './battery'

/** A battery that the rider could take in place of his own, and the shop that it belongs to. */
export interface Offer {
  battery: Battery
  shop: RentalShop
}

/** Looks up a battery that was scanned. Whoever can't have it is told why. */
export const findOffer = ({ alertDialog }: Page, batteryId: string): Promise<Offer | undefined> =>
  during('获取新电池详情', async () => {
    const { data: shop, ...found } = await $http<RentalShop | null>(
      '/battery/selShopByBatteryId',
      { batteryId },
      { method: 'GET' },
    )
    if (!found.ok || !shop) return void alertDialog(found.msg || '未查询到电池所属店铺', '温馨提示')
    if (Number(shop.shopState) === SWAPS_NONE) return void notice('当前店铺不支持换电池', undefined, 3000)
    const { ok, msg, battery } = await askForBattery(batteryId)
    if (!ok) return void alertDialog(msg, '温馨提示')
    if (!battery) return void notice('电池信息为空')
    return { battery, shop }
  })
