import { personal } from '@/shell/store/personal'

/** The address of a frame of a stored video, by its time in ms. */
export const posterOf = (video: string, at = 0) => `${video}?x-oss-process=video/snapshot,t_${at},f_jpg,w_0,h_0,ar_auto`

/** The address of the video for the page that plays it. */
export const playvideo = personal(() => '')
