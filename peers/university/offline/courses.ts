import { appPushPage } from '../../common/callers'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { courseTypes, headTeachers, lecturers, partsOf } from './choices'
import { readForm } from './forms'
import { placesTaken } from './places'
import { blankOfflineCourse, type OfflineCourse } from './records'
import { servicePage } from './servicePage'

export const coursePage = '/offlineCourseManage'
const gone = refuse('该课程不存在或已删除')

const courseRow = (studio: Studio, course: Readonly<OfflineCourse>) => ({
  ...course,
  studyNum: placesTaken(studio, { courseId: course.id }),
  headmasterName: headTeachers.find(({ id }) => id === course.headmaster)?.name ?? '',
  lecturerNames: lecturers
    .filter(({ id }) => course.lecturerArr.includes(id))
    .map(({ name }) => name)
    .join('、'),
})

/** The operator keeps the courses for all stores. */
export const courseEndpoints = [
  route('get', 'studio/course/simpleList', 'everybody', ({ collection }) =>
    ok(
      collection('offlineCourses')
        .all()
        .map(({ id, courseName, courseProperties }) => ({ id, courseName, courseProperties })),
    ),
  ),
  route('post', 'studio/course/list', [coursePage, appPushPage], (call) => {
    const found = filterRows(call.collection('offlineCourses').all().toReversed(), call.body, { courseName: true })
    return ok(
      servicePage(
        found.map((course) => courseRow(call, course)),
        call.body,
      ),
    )
  }),
  route('get', 'studio/course/findById/:id', coursePage, ({ collection, params }) => {
    const course = collection('offlineCourses').find(params.id)
    return course ? ok(course) : gone
  }),
  route('post', 'studio/course/save', coursePage, ({ collection, body }) => {
    const form = readForm(body, blankOfflineCourse)
    if (!form.courseName || !form.courseType || !form.picUrl) return refuse('请填写完整的课程信息')
    if (form.score < 4 || form.score > 5) return refuse('评分须在4-5之间')
    const courses = collection('offlineCourses')
    if (body.id) return courses.patch(body.id, form) ? ok() : gone
    courses.insert({ ...form, browseRecord: 0 })
    return ok()
  }),
  route('post', 'studio/course/del/:id', coursePage, ({ collection, params }) => {
    const course = collection('offlineCourses').find(params.id)
    if (!course) return gone
    if (collection('courseSchedules').where({ courseId: course.id }).length) return refuse('请先删除该课程的排期')
    collection('offlineCourses').remove(course.id)
    return ok()
  }),

  route('get', 'studio/course/lecturer', coursePage, () => ok(lecturers)),
  route('get', 'studio/course/headMaster', coursePage, () => ok(headTeachers)),
  route('get', 'studio/course/type/list', coursePage, () => ok(courseTypes)),
  route('get', 'studio/course/classify/list', coursePage, (call) =>
    ok(partsOf(call).map(({ id, value }) => ({ id, className: value }))),
  ),
]
