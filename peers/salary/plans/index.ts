import type { Area } from '../../common/area'
import { salaryItems, salarySteps } from '../../figures/salaryItems'
import { ok, route } from '../../kernel/endpoint'
import { baseSalaryEndpoints } from './baseSalaries'
import { categoryEndpoints } from './categories'
import { categoryPlanEndpoints } from './categoryPlans'
import { commissionEndpoints } from './commissionPlans'
import { plansPage, salaryMenu } from './menu'
import { salaryEndpoints } from './salaries'
import { seedSalaryPlans } from './seed'
import { staffPlanEndpoints } from './staffPlans'

/** What staff are paid for, and what a month comes to. */
export const salaryPlans: Area = {
  name: 'salaryPlans',
  seeds: { salaryPlans: seedSalaryPlans },
  menu: salaryMenu,
  endpoints: {
    erpApi: [
      route('post', 'salary/getSalaryFigures', plansPage, () => ok({ salarySteps, salaryItems })),
      ...categoryEndpoints,
      ...categoryPlanEndpoints,
      ...baseSalaryEndpoints,
      ...commissionEndpoints,
      ...staffPlanEndpoints,
      ...salaryEndpoints,
    ],
  },
}
