import type { Area } from '../common/area'
import { capitalEndpoints, seedCapitalAccounts } from './capital-account'
import { cashReportEndpoints } from './cash-report'
import { categoryEndpoints, seedCategories } from './categories'
import { journalEndpoints } from './journal/endpoints'
import { seedAudits } from './journal/seed'
import { financeMenu } from './menu'
import { otherIncomeEndpoints, seedOtherIncome } from './other-income'
import { prepaidEndpoints } from './prepaid'

export const finance: Area = {
  name: 'finance',
  seeds: {
    categories: seedCategories,
    otherOrders: seedOtherIncome,
    audits: seedAudits,
    capitalAccounts: seedCapitalAccounts,
  },
  menu: financeMenu,
  endpoints: {
    erpApi: [
      ...categoryEndpoints, //
      ...otherIncomeEndpoints,
      ...journalEndpoints,
      ...capitalEndpoints.erpApi,
      ...cashReportEndpoints,
      ...prepaidEndpoints,
    ],
    storeApi: [
      ...capitalEndpoints.storeApi, //
    ],
  },
}
