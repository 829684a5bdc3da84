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
 * `homeContent.ts`, and has its answers and pictures at once. The pictures come last: they would hold up the script.
 */
export async function askForFirstScreen() {
  const [activity, groups, goods] = await Promise.all([
    ask('CommonActivity/GetActivityEntranceImg'),
    ask('HomePageAdvert/GetAdvertList'),
    ask('HomePageAdvert/GetProductTypeList').then(([{ ProductTypeId: productTypeId }]) =>
      ask('HomePageAdvert/GetAdvertProductList', { productTypeId }),
    ),
  ])
  load(activity)
  for (const { ASort, AdvertInfoList } of groups) {
    // all but the notices, which the tab doesn't show
    if (ASort !== 3) load(AdvertInfoList[0].ImagePath)
  }
  for (const { ImagePath } of goods.slice(0, 2)) load(ImagePath)
}
