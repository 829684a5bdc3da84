import type { Controller } from '../core/call.ts'

/** One shop with its set meals, their orders and coupons. */
export const packages: Controller = {}
