/*
 * Gathers the shell's controllers into one list, and mounts the admin page and the map routes at
 * the root.
 */
import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { adminPage } from './adminPage.ts'
import { basics } from './basics.ts'
import { login } from './login.ts'
import { map } from './map.ts'

export const shellControllers: Controller[] = [login, basics]

/** Addresses beside the app API. */
export const shellRoutes = new Hono().route('/', adminPage).route('/', map)
