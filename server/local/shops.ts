import type { Controller } from '../core/call.ts'

/** Shops around the corner: lists, categories, pictures and reviews. */
export const shops: Controller = {}
