import { personal } from '@/shell/store/personal'

/** The first frame of a stored video, as a picture in the video's own size. */
export const posterOf = (video: string) => `${video}?x-oss-process=video/snapshot,t_0,f_jpg,w_0,h_0,ar_auto`

/** A video that a page hands to the one that plays it. */
export interface PlayedVideo {
  videoUrl: string
  videoWidth: number
  videoHeight: number
}
export const playvideo = personal<PlayedVideo | undefined>(() => undefined)
