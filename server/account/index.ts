/*
 * Collects the account controllers into one list and mounts the contract page as a separate Hono
 * app. Importing contract also runs the top level of me.ts, which registers user facts about shops
 * and partner levels.
 */
import { Hono } from 'hono'
import type { Controller } from '../core/call.ts'
import { agreements } from './agreements.ts'
import { bankCards } from './bankCards.ts'
import { bindings } from './bindings.ts'
import { complaints } from './complaints.ts'
import { contacts } from './contacts.ts'
import { earnings } from './earnings.ts'
import { favourites } from './favourites.ts'
import { invitations } from './invitations.ts'
import { contract } from './me.ts'
import { messages } from './messages.ts'
import { partner } from './partner.ts'
import { points } from './points.ts'
import { profile } from './profile.ts'
import { security } from './security.ts'

/**
 * me.ts has no entry here because it exports routes, not a controller.
 */
export const accountControllers: Controller[] = [
  agreements,
  bankCards,
  bindings,
  complaints,
  contacts,
  earnings,
  favourites,
  invitations,
  messages,
  partner,
  points,
  profile,
  security,
]

/** Routes outside the app API. */
export const accountRoutes = new Hono().route('/', contract)
