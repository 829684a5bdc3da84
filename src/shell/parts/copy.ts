import { copyText } from '@/platform/runtime'
import { notice } from '../page/dialogs'

/** Puts a text on the clipboard and says whether it got there. */
export const copy = (text: string) =>
  copyText(text).then(
    () => notice('复制成功'),
    () => notice('复制失败', undefined, 3000),
  )
