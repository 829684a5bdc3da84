import { reLaunch, topPage } from '../page/navigation'
import { paths } from '../page/paths'

/** Whether the company has closed the app for a while. Only the servers know, so no start remembers it. */
export const maintenance = { isOn: false }

const PAGE = 'pages/register/maintain'

export async function startMaintenance() {
  maintenance.isOn = true
  if (topPage.value?.row.path !== PAGE) await reLaunch(PAGE)
}

export async function endMaintenance() {
  maintenance.isOn = false
  if (topPage.value?.row.path === PAGE) await reLaunch(paths.home)
}
