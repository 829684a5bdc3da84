import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'

export const accountControllers: Controller[] = []

/** Addresses beside the app API. */
export const accountRoutes = new Hono()
