import { ok, route } from '../kernel/endpoint'

/** The courses and their runs, as choices. */
export const offlineChoices = [
  route('get', 'studio/course/simpleList', 'everybody', ({ collection }) =>
    ok(
      collection('offlineCourses')
        .all()
        .map(({ id, courseName, courseProperties }) => ({ id, courseName, courseProperties })),
    ),
  ),
  route('get', 'studio/course/schedule/list', 'everybody', ({ collection, query }) =>
    ok(
      collection('courseSchedules')
        .where({ courseId: Number(query.courseId) })
        .map(({ id, courseId, groupNum }) => ({ id, courseId, group_num: groupNum })),
    ),
  ),
]
