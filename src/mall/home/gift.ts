import { quietCall } from '@/shell/api/call'
import { flag, number, type Read, record } from '@/shell/api/record'

/** What each new user gets once. */
const Gift = record({
  /** True once the user has it. */
  IsReceiveNewUserGift: flag,
  /** In yuan. */
  Amount: number,
})
export type Gift = Read<typeof Gift>

export const askForGift = () => quietCall('User/IsReceiveNewUserGift').then(Gift)
