import { complete } from '@/shell/api/answer'
import { hasEmoji } from '@/shell/text/checks'

/** A course in a list. */
export interface CourseRow {
  Id: string
  CourseUrl: string
  CourseName: string
  CreationTimeFormat: string
  PlayNum: number
}
export const readRow = (row: CourseRow) => complete(row, { numbers: ['PlayNum'], texts: ['CreationTimeFormat'] })

export interface Episode {
  /** Its video. */
  CourseUrl: string
  /** What it is about. */
  LecturerTitle: string
}

/** A course on its own page. Date and views may be missing there. */
export interface Course extends Partial<CourseRow> {
  IsLike: boolean
  /** What it is about. */
  LecturerTitle: string
  childrenData: Episode[]
}
export const readCourse = (course: Course) => complete(course, { lists: ['childrenData'], texts: ['LecturerTitle'] })

/** Names of courses may hold a maker's mark, which else counts as an emoji. */
export const isKeyword = (text: string) => !hasEmoji(text.replace(/[©®]/g, ''))
