import { randomInt } from 'node:crypto'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { cents } from '../../src/shell/text/money.ts'
import { type Account, secret } from '../core/accounts.ts'
import { type Controller, refuse, signedIn, type SignedInCall } from '../core/call.ts'
import { stamp } from '../core/clock.ts'
import { businesses } from '../core/payments.ts'
import { partnerPage } from './partnerPage.ts'

/** The films on the partner's web page. */
const films = [
  { name: '星轨之外', hall: '激光巨幕厅', price: 45.9, hours: 43 },
  { name: '夏天的来信', hall: '3号厅', price: 39.9, hours: 44 },
  { name: '长街灯火', hall: '全景声厅', price: 52, hours: 46 },
]
const CINEMA = '星河影城（科技园店）'

interface Ticket {
  film: (typeof films)[number]
  seat: string
  start: string
  /** The first user who opens the payment of this web order. */
  account?: Account
  code: string
}
const tickets = new Map<string, Ticket>()

function findTicket(call: SignedInCall) {
  const ticket = tickets.get(call.text('OrderId')) ?? refuse('订单不存在')
  ticket.account ??= call.user
  if (ticket.account !== call.user) refuse('订单不存在')
  return ticket
}
const ticketsUrl = (call: SignedInCall) => `${call.origin}/services/movies/tickets?order=${call.text('OrderId')}`

businesses.set(8, call => {
  const ticket = findTicket(call)
  const checkUnpaid = () => void (ticket.code && refuse('该订单已支付'))
  checkUnpaid()
  return {
    amount: cents(ticket.film.price),
    title: '电影票',
    settle() {
      checkUnpaid()
      ticket.code = String(randomInt(10 ** 9, 10 ** 10))
      return { MoviesMyTicketsUrl: ticketsUrl(call) }
    },
  }
})

export const movies: Controller = {
  'Movies/GetPayOrder': signedIn(call => {
    const { film, seat, start } = findTicket(call)
    return {
      PaymentMoney: film.price,
      MovieName: film.name,
      CinemaName: CINEMA,
      MoviePlayTime: start,
      HallType: film.hall,
      SeatName: seat,
      CinemaAddress: '深圳市南山区科技园路18号3层',
      TicketPhone: call.user.UserPhone,
      MoviesMyTicketsUrl: ticketsUrl(call),
    }
  }),
}

export const movieRoutes = new Hono()
const RED = '#e5404f'
const startOf = ({ hours }: (typeof films)[number]) => stamp(new Date().setHours(hours, 30, 0, 0)).slice(0, 16)

const programme = () =>
  html`${films.map(
    (film, index) =>
      html`<section>
        <h2>${film.name}</h2>
        <p>${CINEMA} · ${film.hall}</p>
        <p>${startOf(film)} ￥${film.price}</p>
        <button data-post="/services/movies/${index}">选座购票</button>
      </section>`,
  )}`

movieRoutes.get('/services/movies', context => context.html(partnerPage('电影票', RED, programme())))
movieRoutes.post('/services/movies/:film', context => {
  const film = films[Number(context.req.param('film'))]
  if (!film) return context.notFound()
  const id = secret()
  tickets.set(id, { film, seat: `${randomInt(4, 9)}排${randomInt(5, 16)}座`, start: startOf(film), code: '' })
  return context.text(`/#/navPage/codePage/excessivePage?shuobei_orderid=${id}`)
})
movieRoutes.get('/services/movies/tickets', context => {
  const ticket = tickets.get(context.req.query('order') ?? '')
  return context.html(
    partnerPage(
      '我的电影票',
      RED,
      html`${
        ticket?.code
          ? html`<section>
              <h2>${ticket.film.name}</h2>
              <p>${CINEMA} · ${ticket.film.hall}</p>
              <p>${ticket.start} ${ticket.seat}</p>
              <p>取票码</p>
              <b>${ticket.code}</b>
            </section>`
          : html`<section><p>还没有出票的订单</p></section>`
      }
      ${programme()}`,
    ),
  )
})
