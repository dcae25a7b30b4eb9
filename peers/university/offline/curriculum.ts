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

/** What staff find under the tabs of their reading lists: `type` 1 asks for articles, 2 for runs of offline courses. */
export const curriculum = route('post', 'sorvane/findCurriculum', 'everybody', (call) => {
  const type = Number(call.body.type)
  const found: readonly object[] = type === 1 ? findArticles(call) : type === 2 ? findRuns(call) : []
  return ok(pageOf(found, { pageSize: 20, ...call.body }))
})
