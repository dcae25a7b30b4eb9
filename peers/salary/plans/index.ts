import type { Area } from '../../common/area'

/** What staff are paid for, and what a month comes to. */
export const salaryPlans: Area = {
  name: 'salaryPlans',
}
