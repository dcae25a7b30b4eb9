import type { Area } from '../../kernel/area'
import { colourEndpoints } from './colours'
import { guestColumns, sheetColumns } from './columns'
import { guestEndpoints } from './guests'
import { leaveDayEndpoints } from './leaveDays'
import { monthEndpoints } from './month'
import { orderSummaryEndpoints } from './orderSummary'
import { seedBoards } from './seed'
import { boardSettingEndpoints } from './settings'

/** An area of its own, since its seed builds on the orders, which build on the slots. */
export const scheduleBoards: Area = {
  name: 'scheduleBoards',
  seeds: { boards: seedBoards },
  columns: { erpApi: { ...guestColumns, ...sheetColumns } },
  endpoints: {
    erpApi: [
      ...monthEndpoints,
      ...guestEndpoints,
      ...colourEndpoints,
      ...boardSettingEndpoints,
      ...leaveDayEndpoints,
      ...orderSummaryEndpoints,
    ],
  },
}
