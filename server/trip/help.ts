import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import type { TripHandlers } from './handlers.ts'

const FOLDER = '/trip-static/videos/'
const videos = { rent: '扫码租车', charge: '电池充电', swap: '扫码换电', back: '归还设备' }

export const help: TripHandlers = {
  '/OperationVideo/selectAll': () =>
    Object.entries(videos).map(([file, videoName], index) => ({
      id: index + 1,
      url: `${FOLDER}${file}.mp4`,
      videoName,
    })),
}

/** The videos themselves, also in parts, as players ask for them. */
export const tripVideos = new Hono()
tripVideos.get(
  `${FOLDER}*`,
  serveStatic({
    root: fileURLToPath(new URL('videos', import.meta.url)),
    rewriteRequestPath: path => path.slice(FOLDER.length - 1),
  }),
)
