import { askAhead } from '@/platform/ahead'
import { storage } from '@/platform/storage'
import { callHeaders } from '@/shell/api/headers'
import { $url, pictureUrl } from '@/shell/settings'

const headers = callHeaders(storage.get('TokenEnded') ? '' : storage.get('Token'))
async function ask(path: string, body?: object) {
  const { text } = await askAhead({ url: `${$url}/api/${path}`, method: body ? 'POST' : 'GET', headers, body })
  return JSON.parse(text).Data
}
const load = (picture: string) => void (new Image().src = pictureUrl(picture))

/**
 * Asks for what the home tab shows first, while the script of the app is on its way. The tab itself asks the same in
 * `homeContent.ts`, and has its answers and pictures at once.
 */
export async function askForFirstScreen() {
  void ask('CommonActivity/GetActivityEntranceImg').then(load)
  // all but the notices, which the tab doesn't show
  void ask('HomePageAdvert/GetAdvertList').then(
    (groups: { ASort: number; AdvertInfoList: { ImagePath: string }[] }[]) =>
      groups.forEach(({ ASort, AdvertInfoList: [first] }) => ASort === 3 || load(first.ImagePath)),
  )
  const [type] = await ask('HomePageAdvert/GetProductTypeList')
  const goods = await ask('HomePageAdvert/GetAdvertProductList', { productTypeId: type.ProductTypeId })
  goods.slice(0, 4).forEach(({ ImagePath }: { ImagePath: string }) => load(ImagePath))
}
