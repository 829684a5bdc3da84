import { granted } from '@/shell/api/call'
import { $request } from '@/shell/api/request'

/** What each new user gets once. */
export interface Gift {
  /** True once the user has it. */
  IsReceiveNewUserGift: boolean
  /** In yuan. */
  Amount: number
}

export const askForGift = async () =>
  granted(await $request<Gift | null>({ url: 'User/IsReceiveNewUserGift', showLoading: false })) ?? undefined
