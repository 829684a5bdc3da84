import { personal } from '@/shell/store/personal'

/** The address of a frame of a stored video, by its time in ms. */
export const posterOf = (video: string, at = 0) => `${video}?x-oss-process=video/snapshot,t_${at},f_jpg,w_0,h_0,ar_auto`

/** Hands a video to the page that plays it. */
export interface PlayedVideo {
  videoUrl: string
  videoWidth: number
  videoHeight: number
}
export const playvideo = personal<PlayedVideo | undefined>(() => undefined)
