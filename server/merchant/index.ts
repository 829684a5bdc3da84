import type { Controller } from '../core/call.ts'
import { stores } from './stores.ts'

export const merchantControllers: Controller[] = [stores]
