import type { Page } from '../../common/page'

export const plansPage = '/salaryPlan'
export const salariesPage = '/salaryCalculation'

export const salaryMenu: Page[] = [
  { directory: '薪资', name: '薪资方案设置', url: plansPage, roles: [] },
  { directory: '薪资', name: '薪资计算', url: salariesPage, roles: ['财务'] },
]
