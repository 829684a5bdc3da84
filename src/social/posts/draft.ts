import { reactive } from 'vue'
import type { PickedFile } from '@/platform/media'
import type { PickedVideo } from '@/platform/picker'
import { upload } from '@/shell/api/upload'
import type { FoundPlace } from '@/shell/parts'
import { personal } from '@/shell/store/personal'
import { PLACE_MARK } from './post'

const MOST_LETTERS = 140
/** Cuts a text to the maximum length, without splitting a surrogate pair. */
export const shorten = (text: string) => text.slice(0, MOST_LETTERS).replace(/[\ud800-\udbff]$/, '')

/** The opposite of `placeOf`. */
export function placeText({ name, address }: FoundPlace) {
  const regions = address.match(/.*?(省|市|自治区|自治州)/g) ?? []
  const city = regions.find(region => region.includes('市'))
  const label = name || (city && address.slice(address.indexOf(city) + city.length)) || address
  return address + PLACE_MARK + (city ? `${city}·${label}` : label)
}

export const FOLDER = 'CommunityDynamic'

/** A video that is being published. For a post its upload starts as soon as it is picked. */
export interface PostVideo extends PickedVideo {
  /** Its key in the object store, once it is there. */
  key?: string
  /** The upload in flight. */
  storing?: Promise<string>
  /** Why the last one has failed. */
  failure?: string
}

/** Uploads the video, also after a failed attempt, and resolves with its key. */
export async function storeVideo(video: PostVideo) {
  if (video.key) return video.key
  video.storing ??= upload(FOLDER, [video.file])
    .then(([key]) => (video.key = key))
    .catch((error: Error) => {
      video.failure = error.message
      throw error
    })
    .finally(() => (video.storing = undefined))
  return video.storing
}

/** A new post while it is written. */
interface PostDraft {
  text: string
  /** It has pictures or a video. */
  pictures: PickedFile[]
  video?: PostVideo
  place?: FoundPlace
}
export const newPost = (): PostDraft => reactive({ text: '', pictures: [] })
/** The draft of the publishing page. The preview page can delete its video. */
export const postDraft = personal(newPost)
/** See `usePublishing`. */
export const unsentPosts = personal<PostDraft[]>(() => [])
