import type { Controller } from '../core/call.ts'
import { bills } from './bills.ts'
import { packages } from './packages.ts'
import { sales } from './sales.ts'
import { shops } from './shops.ts'

export const localControllers: Controller[] = [shops, packages, sales, bills]
