import { evaluations } from './evaluations'
import { performance } from './performance'
import { salaryPlans } from './plans'
import { rewards } from './rewards'

/** What staff earn; salaries come last, of all the others. */
export const salary = [performance, rewards, evaluations, salaryPlans]
