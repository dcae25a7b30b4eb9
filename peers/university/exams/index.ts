import type { Area } from '../../common/area'
import { examPage } from '../learners'
import { examEndpoints } from './endpoints'
import { seedExams } from './seed'

/** Exams over a course's questions, and what people answered. */
export const exams: Area = {
  name: 'exams',
  seeds: { exams: seedExams },
  menu: [{ directory: '商学院', name: '考试管理', url: examPage, roles: [] }],
  endpoints: { openPlatform: examEndpoints },
}
