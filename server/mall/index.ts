/*
 * Gathers the mall's controllers into one list and its four groups of routes into one Hono app.
 */
import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { deliveryAddresses } from './addresses.ts'
import { cards } from './cards.ts'
import { cart } from './cart.ts'
import { checkout } from './checkout.ts'
import { codeRoutes } from './codes.ts'
import { coupons } from './coupons.ts'
import { gifts } from './gifts.ts'
import { productsAndShops } from './goods.ts'
import { home, homeRoutes } from './home.ts'
import { movieRoutes, movies } from './movies.ts'
import { orders } from './orders.ts'
import { paymentRoutes, payments } from './payments.ts'
import { search } from './search.ts'

/**
 * Handlers are found by path, such as CharmValue/SelectGift, so a path should occur in just one of
 * these controllers.
 */
export const mallControllers: Controller[] = [
  cards,
  cart,
  checkout,
  deliveryAddresses,
  coupons,
  gifts,
  productsAndShops,
  home,
  movies,
  orders,
  payments,
  search,
]

/** Routes outside the app API. */
export const mallRoutes = new Hono()
  .route('/', paymentRoutes)
  .route('/', movieRoutes)
  .route('/', homeRoutes)
  .route('/', codeRoutes)
