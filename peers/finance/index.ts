import type { Area } from '../kernel/area'
import { capitalColumns, capitalEndpoints, seedCapitalAccounts } from './capital-account'
import { financeMenu } from './menu'

export const finance: Area = {
  name: 'finance',
  seeds: {
    capitalAccounts: seedCapitalAccounts,
  },
  menu: financeMenu,
  columns: {
    erpApi: {
      ...capitalColumns,
    },
  },
  endpoints: {
    erpApi: [
      ...capitalEndpoints.erpApi, //
    ],
    storeApi: [
      ...capitalEndpoints.storeApi, //
    ],
  },
}
