import { personal } from '@/shell/store/personal'

/** A frame of a stored video, the first one unless told (in ms), as a picture in the video's own size. */
export const posterOf = (video: string, at = 0) => `${video}?x-oss-process=video/snapshot,t_${at},f_jpg,w_0,h_0,ar_auto`

/** A video that a page hands to the one that plays it. */
export interface PlayedVideo {
  videoUrl: string
  videoWidth: number
  videoHeight: number
}
export const playvideo = personal<PlayedVideo | undefined>(() => undefined)
