import { type Call, type Controller, paged, refuse, signedIn } from '../core/call.ts'
import { mark } from '../mall/marks.ts'
import { courseClasses, courses, findCourse, likedCourses } from './courseModel.ts'

const newestFirst = [...courses].sort((one, other) => other.CreationTimeFormat.localeCompare(one.CreationTimeFormat))
type Course = (typeof courses)[number]
const listed = (call: Call, isWanted: (course: Course) => boolean) =>
  paged(
    newestFirst.filter(isWanted).map(({ DicId, LecturerTitle, childrenData, ...row }) => row),
    call,
  )
const askedFor = (id: string) => findCourse(id) ?? refuse('课程不存在或已下架')

export const coursePages: Controller = {
  'Community/GetCommunityCourseCarouselList': () => ({
    List: [
      { PictureUrl: '/img/advert/course.svg', PictureLink: '/communityPage/studydetailes/studydetailes?id=c2' },
      { PictureUrl: '/img/advert/filming.svg', PictureLink: '/communityPage/studydetailes/studydetailes?id=c1' },
    ],
  }),
  'Community/GetCommunityCourseClass': () => courseClasses,
  'Community/GetCourseCatalogPageList'(call) {
    const wanted = call.record('search').text('courseTypeId')
    return listed(call, ({ DicId }) => !wanted || DicId === wanted)
  },
  'Community/SearchCourseCatalogPageList'(call) {
    const word = call.record('search').text('keyWord').toLowerCase()
    return listed(call, ({ CourseName }) => CourseName.toLowerCase().includes(word))
  },
  'Community/GetCourseDetails'(call) {
    const course = askedFor(call.text('id'))
    return { ...course, IsLike: !!call.user && likedCourses(call.user).has(course.Id) }
  },
  'Community/AddPlayNum'(call) {
    askedFor(call.text('id')).PlayNum++
  },
  // takes the like away again when there is one
  'Community/LikeThe': signedIn(call => {
    const { Id } = askedFor(call.text('id'))
    const liked = likedCourses(call.user)
    if (!liked.delete(Id)) mark(liked, Id)
  }),
  'Community/TranspondThe'(call) {
    askedFor(call.text('id'))
  },
}
