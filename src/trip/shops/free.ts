import { reactive } from 'vue'
import { complete } from '@/shell/api/answer'
import { $http } from '@/shell/api/tripRequest'

/** How many e-bikes and batteries a shop can hand out now. */
export interface Free {
  bike: number
  battery: number
}

/** What shops have free, by their id, as the answers come in. */
export function useFree() {
  const free = reactive<Record<string, Free>>({})
  async function askForFree(shopId: string | number) {
    const { ok, data } = await $http<Free | null>('/merchantShop/notLeased', { shopId }, { method: 'GET' })
    if (ok) free[shopId] = complete(data ?? ({} as Free), { numbers: ['bike', 'battery'] })
  }
  return { free, askForFree }
}
