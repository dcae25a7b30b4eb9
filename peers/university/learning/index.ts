import type { Area } from '../../common/area'

/** The learners' pages: courses, what was watched, exams to take, credits. */
export const learning: Area = {
  name: 'learning',
}
