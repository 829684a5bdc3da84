import { storage } from '@/platform/storage'

/** The signed-in user as the chat knows him: his id there and the signature that logs it in, his name and picture. */
export interface ChatIdentity {
  userId: string
  userSig: string
  user: string
  img: string
}

/** Empty when nobody is signed in, and without name and picture until the server has told them. */
export function chatIdentity(stored: unknown = storage.get('userInfo')): Partial<ChatIdentity> {
  try {
    return Object(typeof stored === 'string' ? JSON.parse(stored) : stored)
  } catch {
    return {}
  }
}

export function saveChatIdentity(identity: Partial<ChatIdentity>) {
  const text = JSON.stringify(identity)
  storage.set('userInfo', text)
  storage.set('userTIMInfo', text)
}
