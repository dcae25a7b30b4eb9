import type { Area } from '../../common/area'
import { seedExams } from './seed'

/** Exams over a course's questions, and what people answered. */
export const exams: Area = {
  name: 'exams',
  seeds: { exams: seedExams },
}
