import type { Area } from '../common/area'
import { capitalColumns, capitalEndpoints, seedCapitalAccounts } from './capital-account'
import { cashReportColumns, cashReportEndpoints } from './cash-report'
import { categoryEndpoints, seedCategories } from './categories'
import { journalColumns } from './journal/columns'
import { journalEndpoints } from './journal/endpoints'
import { seedAudits } from './journal/seed'
import { financeMenu } from './menu'
import { otherIncomeColumns, otherIncomeEndpoints, seedOtherIncome } from './other-income'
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
  columns: {
    erpApi: {
      ...otherIncomeColumns,
      26: journalColumns,
      ...capitalColumns,
      ...cashReportColumns,
    },
  },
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
