import { Hono } from 'hono'
import { html } from 'hono/html'
import { partnerPage } from '../mall/partnerPage.ts'
import type { TripController } from './controller.ts'

/** The response to the check for a newer version of the app. */
const NEWEST = { isDownload: 0, content: '', url: '' }

export const me: TripController = {
  '/apkManage/checkoutMEMBERVersions': () => NEWEST,
  '/apkManage/checkoutIOSVersions': () => NEWEST,
}

/** The rental side's own web site, which gets the rider's record in its address. */
export const tripSite = new Hono()
tripSite.get('/trip-api/h5/', context =>
  context.html(
    partnerPage(
      '朔贝乐出行',
      '#0d8540',
      html`<section>
          <h2 id="name">欢迎来到朔贝乐出行</h2>
          <p id="phone">登录后可查看您的骑行信息</p>
        </section>
        <section>
          <h2>租车 · 租电池 · 换电</h2>
          <p>在朔贝乐应用里扫描店铺二维码，即可开始骑行。</p>
        </section>
        <script>
          const record = new URLSearchParams(location.hash.split('?')[1]).get('user')
          const { userInfo } = JSON.parse(record || '{}')
          if (userInfo) {
            document.getElementById('name').textContent = userInfo.nickname + '，欢迎回来'
            document.getElementById('phone').textContent = userInfo.phone
          }
        </script>`,
    ),
  ),
)

/** The landing page of a rider's invitation. */
tripSite.get('/trip-api/mycode', context =>
  context.html(
    partnerPage(
      '朔贝乐出行',
      '#0d8540',
      html`<section>
        <h2>好友邀请您一起骑行</h2>
        <p>下载朔贝乐应用，扫描店铺二维码即可租车、租电池。</p>
      </section>`,
    ),
  ),
)
