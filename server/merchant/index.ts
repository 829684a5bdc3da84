/*
 * Gathers the controllers for store applications, stations, products and orders into one list.
 */
import type { Controller } from '../core/call.ts'
import { orders } from './orders.ts'
import { products } from './products.ts'
import { stations } from './stations.ts'
import { stores } from './stores.ts'

export const merchantControllers: Controller[] = [stores, stations, products, orders]
