import { usePage } from '../page/page'
import { useAppStore } from '../store/appStore'

/**
 * The record that a first login fills, page by page. It lives in memory only: whoever comes without it, as after a
 * reload, signs in again.
 */
export function useSignUp() {
  const store = useAppStore()
  const { onShow, redirectTo } = usePage()
  onShow(() => store.userForm.Token || redirectTo('pages/login/login'))
  return store
}
