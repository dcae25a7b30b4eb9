import type { Area } from '../../common/area'
import { studyPlanPage } from '../learners'
import { studyPlanEndpoints } from './endpoints'
import { seedStudyPlans } from './seed'

/** What staff are asked to study until a day. */
export const studyPlans: Area = {
  name: 'studyPlans',
  seeds: { studyPlans: seedStudyPlans },
  menu: [{ directory: '商学院', name: '学习计划', key: 'studyPlan', url: studyPlanPage, roles: [] }],
  endpoints: { openPlatform: studyPlanEndpoints },
}
