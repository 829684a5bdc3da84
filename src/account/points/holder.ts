import { ref } from 'vue'
import { complete } from '@/shell/api/answer'
import { newest } from '@/shell/api/newest'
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
  // an answer from before he got or spent points doesn't count any more
  const ask = newest(() => $request<Holder | null>({ url: 'User/GetUserInformation', showLoading: false }))
  usePage().onShow(async () => {
    const { Data } = await ask()
    if (Data) holder.value = complete(Data, { texts: ['UserPicture', 'UserName'], numbers: ['UserIntegral'] })
  })
  return holder
}
