import { evaluations } from './evaluations'
import { performance } from './performance'
import { salaryPlans } from './plans'
import { rewards } from './rewards'

/** What staff earn. */
export const salary = [performance, salaryPlans, rewards, evaluations]
