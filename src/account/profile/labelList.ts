import { computed } from 'vue'
import { notice } from '@/shell/page/dialogs'
import { $request } from '@/shell/api/request'
import { useAppStore } from '@/shell/store/appStore'
import { withoutTag, type Tag, type TagChange } from './tags'

/** The tags on offer, which the editor and the page of all tags share. */
export function useLabelList() {
  const store = useAppStore()
  const labels = computed(() => store.labelList as Tag[])
  const change = (how: TagChange) => store.setLabel(how(labels.value))
  return { labels, change }
}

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
