import type { Area } from '../../common/area'

/** Exams over a course's questions, and what people answered. */
export const exams: Area = {
  name: 'exams',
}
