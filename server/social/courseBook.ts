/*
 * Turns a small text table, one course per row with `|` between the fields, into course objects,
 * and holds the marks for liked ones.
 */
import { marks } from '../mall/marks.ts'
import { stamp } from '../core/wallet.ts'

const DAY = 86400000

/** title | picture | days since it came out | times watched */
export const courses = `
三分钟学会手机拍出大片|camera|3|12840
新手开店第一课：选品与定价|convenience-store|9|8623
春茶怎么挑，怎么泡|teapot|16|5471
电动车电池的正确充法|battery|28|20315
在家就能做的二十分钟拉伸|person-in-lotus-position|41|9964
短视频剪辑入门|film-frames|60|15208
`
  .trim()
  .split('\n')
  .map((row, index) => {
    const [CourseName, picture, days, plays] = row.split('|')
    // Ids follow the row order, and dates are counted back once, at load.
    return {
      Id: `c${index + 1}`,
      CourseName,
      CourseUrl: `/img/${picture}.svg`,
      CreationTimeFormat: stamp(Date.now() - Number(days) * DAY),
      PlayNum: Number(plays),
    }
  })

export const likedCourses = marks()
