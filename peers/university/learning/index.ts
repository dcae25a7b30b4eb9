import type { Area } from '../../common/area'
import { studyEndpoints } from './courses'
import { ownExamEndpoints } from './exams'
import { learnerPages } from './pages'
import { ownPlanEndpoints } from './plans'
import { recordEndpoints } from './records'

/** The learners' pages: courses, what was watched, exams to take, credits. */
export const learning: Area = {
  name: 'learning',
  menu: learnerPages,
  endpoints: { openPlatform: [...ownExamEndpoints, ...ownPlanEndpoints, ...studyEndpoints, ...recordEndpoints] },
}
