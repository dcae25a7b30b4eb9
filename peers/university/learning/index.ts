import type { Area } from '../../common/area'
import { studyEndpoints } from './courses'
import { ownExamEndpoints } from './exams'
import { learningMenu } from './menu'
import { ownPlanEndpoints } from './plans'
import { recordEndpoints } from './records'

/** The learners' pages: courses, what was watched, exams to take, credits. */
export const learning: Area = {
  name: 'learning',
  menu: learningMenu,
  endpoints: { openPlatform: [...ownExamEndpoints, ...ownPlanEndpoints, ...studyEndpoints, ...recordEndpoints] },
}
