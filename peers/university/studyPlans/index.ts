import type { Area } from '../../common/area'
import { seedStudyPlans } from './seed'

/** What staff are asked to study until a day. */
export const studyPlans: Area = {
  name: 'studyPlans',
  seeds: { studyPlans: seedStudyPlans },
}
