import { ref } from 'vue'
import { complete } from '@/shell/api/answer'
import { $request } from '@/shell/api/request'
import { usePage } from '@/shell/page/page'

/** The user as the pages of points show him. */
export interface Holder {
  UserPicture: string
  UserName: string
  /** His points. */
  UserIntegral: number
}

/** Who the points belong to, read anew whenever the page is shown; undefined until he is known. */
export function useHolder() {
  const holder = ref<Holder>()
  usePage().onShow(async () => {
    const { Data } = await $request<Holder | null>({ url: 'User/GetUserInformation', showLoading: false })
    if (Data) holder.value = complete(Data, { texts: ['UserPicture', 'UserName'], numbers: ['UserIntegral'] })
  })
  return holder
}
