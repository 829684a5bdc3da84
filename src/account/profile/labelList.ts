import { notice } from '@/shell/page/dialogs'
import { $request } from '@/shell/api/request'
import { personal } from '@/shell/store/personal'
import { withoutTag, type Tag, type TagChange } from './tags'

/** The tags on offer as the editor has them. The page of all tags begins with them, and hands its own back. */
export const labelList = personal<Tag[]>(() => [])

/** Deletes a tag on the server, at once. Resolves with nothing when it refused, which the user was then told. */
export async function deleteTag({ TagId }: Tag): Promise<TagChange | void> {
  const { ErrorCode, Data, Msg } = await $request<{ State: boolean } | null>({
    url: 'Tag/DeleteTag',
    method: 'POST',
    data: { tagID: TagId },
    showLoading: false,
  })
  if (ErrorCode === 200) return withoutTag(TagId, !!Data?.State)
  notice(Msg)
}
