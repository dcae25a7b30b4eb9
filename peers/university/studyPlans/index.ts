import type { Area } from '../../common/area'

/** What staff are asked to study until a day. */
export const studyPlans: Area = {
  name: 'studyPlans',
}
