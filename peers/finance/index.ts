import type { Area } from '../kernel/area'
import { capitalColumns, capitalEndpoints, seedCapitalAccounts } from './capital-account'
import { categoryEndpoints, seedCategories } from './categories'
import { financeMenu } from './menu'
import { otherIncomeColumns, otherIncomeEndpoints, seedOtherIncome } from './other-income'

export const finance: Area = {
  name: 'finance',
  seeds: {
    categories: seedCategories,
    otherOrders: seedOtherIncome,
    capitalAccounts: seedCapitalAccounts,
  },
  menu: financeMenu,
  columns: {
    erpApi: {
      ...otherIncomeColumns,
      ...capitalColumns,
    },
  },
  endpoints: {
    erpApi: [
      ...categoryEndpoints, //
      ...otherIncomeEndpoints,
      ...capitalEndpoints.erpApi,
    ],
    storeApi: [
      ...capitalEndpoints.storeApi, //
    ],
  },
}
