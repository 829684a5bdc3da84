import { reactive } from 'vue'
import type { PickedFile } from '@/platform/media'
import { objectKeys, uploadSigned } from '@/shell/api/upload'
import type { FoundPlace } from '@/shell/parts/PlaceFinder.vue'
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

/** The video of a new post. The upload starts as soon as it is picked. */
export interface PickedVideo {
  file: PickedFile
  key: string
  width: number
  height: number
  isStored: boolean
  /** The upload in flight. */
  storing?: Promise<boolean>
}
/** Shared by the publishing page and the preview page, where it can be deleted. */
export const pickedVideo = personal<PickedVideo | undefined>(() => undefined)

export const readVideo = (file: PickedFile, { width, height }: { width: number; height: number }): PickedVideo =>
  reactive({ file, key: objectKeys(FOLDER, [file])[0], width, height, isStored: false })

/** Uploads the video, also after a failed attempt. True once it is stored. */
export async function storeVideo(video: PickedVideo) {
  if (video.isStored) return true
  video.storing ??= uploadSigned(video.key, video.file)
    .catch(() => false)
    .then(isStored => {
      video.storing = undefined
      return (video.isStored = isStored)
    })
  return video.storing
}
