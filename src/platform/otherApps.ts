import { isPhone, openOutside, platformName } from './runtime'
import { standIn } from './standIn'

/** Opens the first of some addresses that an app on the phone takes. False when none does. */
async function openFirst(addresses: string[]) {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  for (const url of addresses) if ((await AppLauncher.openUrl({ url }).catch(() => undefined))?.completed) return true
  return false
}

const close = [{ text: '返回应用', value: 'back' }]

/** Offers to call a number. */
export async function dial(number: string) {
  if (isPhone) return openOutside(`tel:${number}`)
  await standIn({ title: '拨打电话', text: number, options: close })
}

/** Shows a place in the phone's map app, from where one is led to it. */
export async function showInMapApp(place: { name: string; longitude: number; latitude: number }) {
  const { longitude, latitude } = place
  const name = encodeURIComponent(place.name)
  if (!isPhone)
    return void (await standIn({ title: '打开地图', text: `${place.name}\n${longitude}, ${latitude}`, options: close }))
  const scheme = platformName() === 'ios' ? 'iosamap' : 'androidamap'
  const found = await openFirst([
    `${scheme}://viewMap?sourceApplication=shuobei&poiname=${name}&lat=${latitude}&lon=${longitude}&dev=0`,
    `baidumap://map/marker?location=${latitude},${longitude}&title=${name}&coord_type=gcj02&src=shuobei`,
  ])
  if (!found) openOutside(`https://uri.amap.com/marker?position=${longitude},${latitude}&name=${name}&callnative=1`)
}

/** Opens a link in the app that it belongs to. False when the phone has no such app. */
export async function openInApp(link: string) {
  if (isPhone) return openFirst([link])
  const { value } = await standIn({
    title: '打开其他应用',
    text: link,
    options: [
      { text: '已打开', value: true },
      { text: '没有安装该应用', value: false },
    ],
  })
  return value !== false
}
