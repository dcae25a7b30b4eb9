import type { Area } from '../../common/area'
import { colourEndpoints } from './colours'
import { flatArrangingEndpoints } from './flatArranging'
import { guestEndpoints } from './guests'
import { leaveEndpoints } from './leaves'
import { monthEndpoints } from './month'
import { orderSummaryEndpoints } from './orderSummary'
import { seedBoards } from './seed'
import { boardSettingEndpoints } from './settings'
import { staffDayEndpoints } from './staffDays'
import { seedVisits, visitEndpoints } from './visits'

/** An area of its own, since its seed builds on the orders, which build on the slots. */
export const scheduleBoards: Area = {
  name: 'scheduleBoards',
  seeds: { boards: seedBoards, visits: seedVisits },
  endpoints: {
    erpApi: [
      ...monthEndpoints,
      ...guestEndpoints,
      ...colourEndpoints,
      ...boardSettingEndpoints,
      ...staffDayEndpoints,
      ...leaveEndpoints,
      ...visitEndpoints,
      ...flatArrangingEndpoints,
      ...orderSummaryEndpoints,
    ],
  },
}
