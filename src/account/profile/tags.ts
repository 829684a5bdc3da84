import { id, type Read, record, text } from '@/shell/api/record'

/** A tag as the server offers it. */
export const OfferedTag = record({ TagId: id, TagContent: text })
export type Tag = Read<typeof OfferedTag> & {
  /** Whether the user shows it on his profile. */
  isShow: boolean
}

const LEAST = 4
const MOST = 8

export const chosen = (tags: Tag[]) => tags.filter(tag => tag.isShow)

/** Why a tag can't be switched on or off, '' when it can. */
export function switchFault(tags: Tag[], { isShow }: Tag) {
  const { length } = chosen(tags)
  if (isShow) return length <= LEAST ? `最少选择${LEAST}个标签` : ''
  return length >= MOST ? `最多选择${MOST}个标签` : ''
}

/** A change that applies to the list of the editor and to the copy on the page of all tags. */
export type TagChange = (tags: Tag[]) => Tag[]

export const switched =
  (TagId: Tag['TagId']): TagChange =>
  tags =>
    tags.map(tag => (tag.TagId === TagId ? { ...tag, isShow: !tag.isShow } : tag))

/** A new tag is shown while there is room. */
export const withTag =
  (TagId: Tag['TagId'], TagContent: string): TagChange =>
  tags => [...tags, { TagId, TagContent, isShow: chosen(tags).length < MOST }]

/** Tags that all users are offered can't be deleted, so they are only switched off. */
export const withoutTag =
  (TagId: Tag['TagId'], isDeleted: boolean): TagChange =>
  tags =>
    isDeleted
      ? tags.filter(tag => tag.TagId !== TagId)
      : tags.map(tag => (tag.TagId === TagId ? { ...tag, isShow: false } : tag))
