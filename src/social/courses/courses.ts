import { flag, id, list, number, type Read, record, text } from '@/shell/api/record'
import { hasEmoji } from '@/shell/text/checks'

const row = { Id: id, CourseUrl: text, CourseName: text, CreationTimeFormat: text, PlayNum: number }
/** A course in a list. */
export const CourseRow = record(row)
export type CourseRow = Read<typeof CourseRow>

/** A course on its own page. */
export const Course = record({
  ...row,
  IsLike: flag,
  /** The description. */
  LecturerTitle: text,
  /** The episodes, each with its description. */
  childrenData: list(record({ CourseUrl: text, LecturerTitle: text })),
})
export type Course = Read<typeof Course>

/** © and ® are allowed, though they count as emojis. */
export const isKeyword = (text: string) => !hasEmoji(text.replace(/[©®]/g, ''))
