import { flag, id, list, number, record, text, type Read } from '@/shell/api/record'
import { hasEmoji } from '@/shell/text/checks'

const row = { Id: id, CourseUrl: text, CourseName: text, CreationTimeFormat: text, PlayNum: number }
/** A course in a list. */
export const CourseRow = record(row)
export type CourseRow = Read<typeof CourseRow>

/** A course on its own page. */
export const Course = record({
  ...row,
  IsLike: flag,
  /** What it is about. */
  LecturerTitle: text,
  /** Its videos, and what they are about. */
  childrenData: list(record({ CourseUrl: text, LecturerTitle: text })),
})
export type Course = Read<typeof Course>

/** Names of courses may hold a maker's mark, which else counts as an emoji. */
export const isKeyword = (text: string) => !hasEmoji(text.replace(/[©®]/g, ''))
