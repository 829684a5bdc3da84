import type { Controller } from '../core/call.ts'

/** Electricity, water, gas, phone and fuel: accounts, orders and records. */
export const bills: Controller = {}
