import { complete } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'

/** How many e-bikes and batteries a shop can hand out now. */
export interface Free {
  bike: number
  battery: number
}

export async function askForFree(shopId: string | number) {
  const { ok, data } = await $http<Free | null>('/merchantShop/notLeased', { shopId }, { method: 'GET' })
  if (ok) return complete(data ?? ({} as Free), { numbers: ['bike', 'battery'] })
}
