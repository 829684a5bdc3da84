/*
 * Serves one HTML page of QR codes for trying out the scanner: a rental shop, vehicles and
 * devices, invitations, one product, and the order codes still to be redeemed in attended shops.
 * The list is built anew for each request, so an order paid meanwhile shows up on reload. Each
 * text is drawn as an SVG and also printed below it, so that it can be typed instead.
 */
import { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { toString } from 'qrcode'
import { PAID } from '../../src/mall/orders/states.ts'
import { accountByPhone } from '../core/accounts.ts'
import { batteries, bikes, cabinets, piles, rentalShops } from '../trip/shops.ts'
import { attendedShops, ordersOfShop } from './orderModel.ts'

/** The codes of unused set meals in shops whose owners are users of the app. */
const shownCodes = () =>
  [...attendedShops]
    .flatMap(ordersOfShop)
    .filter(({ ShopType, ProcessStatus }) => ShopType === 2 && ProcessStatus === PAID)
    .map(({ lines, OrderCode }): [string, string] => [`待核销：${lines[0].ProductName}`, OrderCode])

/** The codes of shops and devices, to be scanned from this page or typed. */
const codes = (origin: string): [name: string, text: string][] => [
  [rentalShops[0].shopName, `${origin}/r?userId=7&shopId=${rentalShops[0].shopId}`],
  ['电动车', `${origin}/r?zvqid=${bikes[0].code}`],
  ['电池', `${origin}/r?bms=${batteries[0].code}`],
  ['换电柜，在“我的电池”里扫', `${origin}/r?cabinet=${cabinets[0][0]}`],
  ['充电桩', `${origin}/r?charger=${piles[0][0]}`],
  ['林小月的团租', `${origin}/r?vuid=${accountByPhone('13800000003')?.UserId}`],
  ['周大海推荐官', `${origin}/#/navPage/partner/dredge?PUserID=${accountByPhone('13800000013')?.UserId}`],
  ['小明的邀请', `${origin}/#/navPage/codePage/recommend?PUserID=${accountByPhone('13800000000')?.UserId}`],
  ['商品', `${origin}/#/pages/goodsDetail/goodsDetail?productId=p1`],
  ...shownCodes(),
]

export const codeRoutes = new Hono()
codeRoutes.get('/services/codes', async context => {
  // The links take the host under which the page was opened. Opened as localhost, they lead a
  // scanning phone to itself.
  const { origin } = new URL(context.req.url)
  const figures = codes(origin).map(async ([name, text]) => {
    // raw keeps the SVG markup from being escaped; name and text go through html, which escapes
    // them.
    const picture = raw(await toString(text, { type: 'svg', width: 200 }))
    return html`<figure>
      ${picture}
      <figcaption><b>${name}</b><br />${text}</figcaption>
    </figure>`
  })
  // Promise.all keeps the order of the list, and one code that fails to draw fails the whole page.
  return context.html(
    html`<!doctype html>
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>可以扫描的二维码</title>
      <style>
        body {
          display: flex;
          flex-wrap: wrap;
          font: 14px/1.6 sans-serif;
        }
        figure {
          width: 240px;
          word-break: break-all;
        }
      </style>
      ${await Promise.all(figures)}`,
  )
})
