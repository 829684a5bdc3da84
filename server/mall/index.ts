import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'

export const mallControllers: Controller[] = []

/** Addresses beside the app API. */
export const mallRoutes = new Hono()
