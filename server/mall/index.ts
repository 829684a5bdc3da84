import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { paymentRoutes, payments } from './payments.ts'

export const mallControllers: Controller[] = [payments]

/** Addresses beside the app API. */
export const mallRoutes = new Hono().route('/', paymentRoutes)
