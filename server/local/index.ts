import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { bills } from './bills.ts'
import { flights } from './flights.ts'
import { packages } from './packages.ts'
import { rebateRoutes } from './rebates.ts'
import { rideServices } from './rides.ts'
import { sales } from './sales.ts'
import { shops } from './shops.ts'

export const localControllers: Controller[] = [shops, packages, sales, bills, flights, rideServices]

/** Addresses beside the app API. */
export const localRoutes = new Hono().route('/', rebateRoutes)
