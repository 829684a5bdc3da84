import type { Controller } from '../core/call.ts'

/** Flash sales, daily specials, activities and the partner's goods. */
export const sales: Controller = {}
