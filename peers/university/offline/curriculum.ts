import { dayOf } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { offlineTypeId } from '../../materials/customer-app/records'
import { findArticles } from '../../materials/reading'
import { cities } from './choices'

const shownDay = (moment: string) => dayOf(moment).replaceAll('-', '.')

/** The runs on the shelf, the latest first. */
function findRuns({ collection, body }: Call) {
  const schedules = Number(body.id) === offlineTypeId ? collection('courseSchedules').where({ isGrounding: 1 }) : []
  const runs = schedules
    .toSorted((one, other) => other.classStartTime.localeCompare(one.classStartTime))
    .flatMap((schedule) => {
      const course = collection('offlineCourses').find(schedule.courseId)
      return course ? { schedule, course } : []
    })
  const found = filterRows(
    runs,
    { ...body, childId: body.childId || '' },
    {
      childId: ({ course }, part: number) => course.courseClassify === part,
      time: ({ schedule }, month: string) => schedule.classStartTime.startsWith(month),
      key: ({ course, schedule }, key: string) => mentions(key, course.courseName, schedule.hotelName),
    },
  )
  return found.map(({ schedule, course }) => ({
    id: schedule.id,
    picUrl: course.picUrl,
    courseName: course.courseName,
    classStartTime: shownDay(schedule.classStartTime),
    classEndTime: shownDay(schedule.classEndTime),
    name: [cities.find(({ id }) => id === schedule.city)?.cityName, schedule.hotelName].filter(Boolean).join(' · '),
  }))
}

/** By `type`. */
const finders: Record<number, (call: Call) => readonly object[]> = { 1: findArticles, 2: findRuns }

/** What staff find under the tabs of their reading lists: articles, or runs of offline courses. */
export const curriculum = route('post', 'sorvane/findCurriculum', 'everybody', (call) => {
  const find = finders[Number(call.body.type)]
  return ok(pageOf(find?.(call) ?? [], { pageSize: 20, ...call.body }))
})
