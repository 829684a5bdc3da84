import type { Controller } from '../core/call.ts'
import { coursePages } from './courses.ts'
import { follows } from './follows.ts'
import { library } from './library.ts'
import { news } from './news.ts'
import { circle } from './posts.ts'
import { publishing } from './publishing.ts'
import { shortVideos } from './videos.ts'

export const socialControllers: Controller[] = [coursePages, library, news, circle, shortVideos, follows, publishing]
