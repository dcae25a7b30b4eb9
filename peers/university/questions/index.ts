import type { Area } from '../../common/area'
import { learnerEndpoints } from '../learners'
import { questionEndpoints } from './endpoints'
import { exerciseEndpoints, seedExercises } from './exercises'
import { paperEndpoints, seedPapers } from './papers'
import { seedQuestions } from './seed'

/** What people are asked: banks of questions, and the papers and exercises made of them. */
export const questionBanks: Area = {
  name: 'questionBanks',
  seeds: { questions: seedQuestions, papers: seedPapers, exercises: seedExercises },
  menu: [
    { directory: '商学院', name: '题库管理', url: '/bankManage', roles: [] },
    { directory: '商学院', name: '试卷管理', url: '/paperManage', roles: [] },
    { directory: '商学院', name: '练习管理', url: '/exerciseManage', roles: [] },
  ],
  endpoints: { openPlatform: [...questionEndpoints, ...learnerEndpoints, ...paperEndpoints, ...exerciseEndpoints] },
}
