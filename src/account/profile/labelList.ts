import { call, quietCall } from '@/shell/api/call'
import { flag, list, record } from '@/shell/api/record'
import { personal } from '@/shell/store/personal'
import { OfferedTag, type Tag, withoutTag } from './tags'

/** The offered tags in the profile editor, which the page of all tags changes. */
export const labelList = personal<Tag[]>(() => [])

export const askForTags = (showLoading = true) =>
  call('Tag/GetMoreTag', undefined, { showLoading }).then(list(OfferedTag))

const Deletion = record({ State: flag })
/** Deletes a tag on the server. Resolves with the change to apply to the lists. */
export async function deleteTag({ TagId }: Tag) {
  const deletion = await quietCall('Tag/DeleteTag', { tagID: TagId }).then(Deletion)
  return withoutTag(TagId, !!deletion?.State)
}
