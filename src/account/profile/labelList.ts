import { call } from '@/shell/api/call'
import { flag, list, record } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import { OfferedTag, withoutTag, type Tag } from './tags'

/** The tags on offer as the editor has them. The page of all tags begins with them, and hands its own back. */
export const labelList = personal<Tag[]>(() => [])

export const askForTags = (showLoading = true) =>
  call('Tag/GetMoreTag', undefined, { showLoading }).then(list(OfferedTag))

const Deletion = record({ State: flag })
/** Deletes a tag on the server, at once. Resolves with what becomes of the lists that have it. */
export async function deleteTag({ TagId }: Tag) {
  const deletion = await call('Tag/DeleteTag', { tagID: TagId }, { showLoading: false }).then(Deletion)
  return withoutTag(TagId, !!deletion?.State)
}
