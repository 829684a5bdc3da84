import type { Controller } from '../core/call.ts'
import { contacts } from './contacts.ts'
import { messages } from './messages.ts'
import { profile } from './profile.ts'

export const socialControllers: Controller[] = [contacts, messages, profile]
