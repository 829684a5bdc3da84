import { PhoneError } from '@/platform/phoneError'
import { openSettings } from '@/platform/runtime'
import { scan } from '@/platform/scanner'
import { orNotice } from '@/shell/api/refused'
import { notice } from '@/shell/page/dialogs'
import { findRow, type QueryInput } from '@/shell/page/navigation'
import type { Page } from '@/shell/page/page'
import { type Rental, rentals } from '@/shell/rental/rentals'
import { ensureRider, theRider, tripLogins } from '@/shell/rental/riderLogin'
import { useTrips } from '@/shell/rental/riderSession'
import { tripCommand } from '@/shell/rental/tripCall'
import { isSignedIn } from '@/shell/session/session'
import { POWER_BANK_ID } from '@/shell/settings'
import { type CodeKind, readCode, readRecommender, readShop } from './code'
import { goXcx } from './miniProgram'
import { bikesAt, bindShop } from './rental'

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

/** The codes that lead to a shop. */
const SHOPS: CodeKind[] = ['rentalShop', 'bike', 'group', 'nothing']
/** Where a scan starts decides what an e-bike leads to and which codes are accepted. */
const places = {
  home: { rental: rentals.newer },
  search: { rental: rentals.older },
  /** The rental pages need a rider, and accept their own codes and pages of the app. */
  rental: {
    rental: rentals.newer,
    knows: ['page', 'rentalShop', 'chargingPile', 'bike', 'battery', 'group', 'nothing'],
  },
  /** To choose a shop. An e-bike leads to the shop that owns it. */
  shop: { rental: rentals.newer, knows: SHOPS, onlyShops: true },
  /** The same on the older rental pages, whose shops sell riding cards: for e-bikes when the code is scanned at once. */
  olderRental: { rental: rentals.older, knows: SHOPS, shopPage: rentals.older.pages.shop, query: { type: 1 } },
  olderShop: { rental: rentals.older, knows: SHOPS, shopPage: rentals.older.pages.shop, onlyShops: true },
  charging: {
    rental: rentals.newer,
    knows: ['chargingPile'],
    wants: 'chargingPile',
    otherwise: '请先扫描充电桩二维码，再扫描二维码进行充电',
  },
} satisfies Record<string, Place>
export type ScanPlace = keyof typeof places
interface Place {
  rental: Rental
  knows?: CodeKind[]
  /** The kind that takes precedence over all other marks of a code. */
  wants?: CodeKind
  /** The message for codes that aren't accepted. */
  otherwise?: string
  /** He is here for a shop, so he also reads why a code without one leads nowhere. */
  onlyShops?: boolean
  /** What the code of a shop opens. */
  shopPage?: string
  query?: QueryInput
}

/**
 * Scans a code and opens what it stands for. For a recommender's joining code it opens nothing and returns his id, for
 * the caller to show his offers.
 */
export async function scanAction(page: Page, from: ScanPlace): Promise<string | undefined> {
  const place: Place = places[from]
  if (place.knows && !(await ensureRider(page, BIND))) return
  const text = await readText(page)
  if (!text || !page.isOnTop()) return
  const pUserID = place.knows ? undefined : readRecommender(text)
  if (pUserID === undefined) await isWay(page, text, place)
  return pUserID
}

const BIND = '登录即可绑定店铺，是否去登录？'
/** What only a rider can open. */
const forRiders: CodeKind[] = ['bike', 'battery', 'group']

/** Opens the code in a link. A user who has to sign in first continues afterwards. */
export async function openCode(page: Page, text: string, from: ScanPlace) {
  const { kind, value } = await readCode(text)
  const { shopId, merchantId } = readShop(kind === 'rentalShop' ? value : '')
  const place: Place = places[from]
  const binds = kind === 'group' || !!merchantId
  if (binds || (forRiders.includes(kind) && place.knows?.includes(kind))) {
    const isRider = await ensureRider(page, BIND, next => openCode(next, text, from))
    // a shop can be seen without its salesman
    if (!isRider) return merchantId && page.isOnTop() ? isWay(page, text, place) : undefined
  }
  // he may have scanned nothing himself
  if (binds && !(await page.confirmDialog({ content: '此链接将为您绑定团队或业务员，是否继续？' }))) return
  // a rider's top-ups go to his own shop
  const { shopId: own } = useTrips().shopInfo
  const movesOn = own && (kind === 'bike' || kind === 'battery' || (shopId && shopId !== String(own)))
  if (movesOn && !(await page.confirmDialog({ content: '此链接将更换您绑定的店铺，是否继续？' }))) return
  return isWay(page, text, place)
}

async function isWay(page: Page, text: string, place: Place) {
  const { rental, knows, wants, otherwise, onlyShops } = place
  const { kind, value } = await readCode(text, wants)
  if (knows && !knows.includes(kind)) {
    await page.alertDialog(otherwise ?? '请先扫描店铺二维码，再扫描设备码进行绑定', '温馨提示')
    return
  }
  if (forRiders.includes(kind) && !(await ensureRider(page, BIND, next => isWay(next, text, place)))) return
  switch (kind) {
    case 'rentalShop':
      return openShop(page, value, place)
    case 'chargingPile':
      return page.navigateTo('trip/subPackages/Charging_pile_info/Charging_pile_info', { chargerId: value })
    case 'bike':
      return openBike(page, value, rental, onlyShops)
    case 'battery':
      return openBattery(page, value)
    case 'group':
      return bindVoUser(page, value)
    case 'powerBank':
      if (await page.confirmDialog({ title: '提示', content: '即将打开充电宝微信小程序？' }))
        await goXcx(page, POWER_BANK_ID)
      return
    case 'page':
      return openPage(page, value)
    case 'unknown':
      return notice('识别二维码失败')
  }
}

/** Anybody can print a code, so it opens no page that acts for the user. */
const openPage = async ({ navigateTo }: Page, address: string) =>
  (await findRow(address))?.isInner
    ? notice('识别二维码失败')
    : navigateTo(address).catch(() => notice('识别二维码失败'))

/** The shop's code may name the salesman who handed it out. */
async function openShop({ navigateTo }: Page, text: string, place: Place) {
  const { shopPage = rentals.newer.pages.shop, query, onlyShops } = place
  const { shopId, merchantId } = readShop(text)
  if (merchantId) void bindShopAcheviment(merchantId)
  if (!shopId && !onlyShops) return
  await bindShop('获取店铺中', '/merchantShop/selectByShopId', { shopId })
  await navigateTo(shopPage, query)
}

/** Ties the rider to a salesman while the shop opens. */
async function bindShopAcheviment(salesman: string) {
  if (!isSignedIn()) return
  const { id } = await theRider()
  // the shop's page may be on top by now, and would say nothing of a refusal
  await tripCommand('/MemberUser/updateSalesman', { id, salesman }).catch(orNotice())
}

/** Opens the packages for a new rider, the rented e-bike if he has one, otherwise its shop. */
async function openBike(page: Page, id: string, rental: Rental, onlyShops?: boolean) {
  const shopId = await bindShop('加载中', '/bike/selectShopByCode', { id }, 'GET')
  if (onlyShops) return page.navigateTo(rental.pages.shop, { shopId })
  const rents = await bikesAt(shopId, rental)
  if (rents === 'never') return page.navigateTo(rental.pages.rentBike)
  if (rents === 'before') return page.navigateTo(rental.pages.shop, { shopId })
  if (await page.confirmDialog({ content: '当前有正在租赁的车辆，是否去查看' }))
    await page.navigateTo(rental.pages.bike)
}

/** Opens the battery packages of its shop. That page tells a rider who has a battery already. */
async function openBattery(page: Page, batteryId: string) {
  if (!batteryId) return notice('当前二维码未获取到电池id')
  await bindShop('加载中……', '/battery/selShopByBatteryId', { batteryId }, 'GET')
  await page.navigateTo(rentals.newer.pages.rentBattery)
}

/** Makes the rider a member of the group named by a code. */
async function bindVoUser(page: Page, virtualId: string) {
  const { id: userId } = await theRider()
  await tripCommand('/MemberGroup/update', { userId, virtualId })
  await page.alertDialog('绑定成功', '温馨提示')
  // he has another identity there now
  await tripLogins(true)
}
