import type { Area } from '../kernel/area'
import { roundEndpoints } from './arrangedRound'
import { arrangingEndpoints } from './arranging'
import { dayLoadEndpoints } from './dayLoads'
import { scheduleLabelEndpoints } from './labels'
import { offerEndpoints } from './offers'
import { photoControlColumns } from './photoControlColumns'
import { planningEndpoints } from './planning'
import { rebookingEndpoints } from './rebooking'
import { seedLeaves, seedSlots } from './seed'

export const schedule: Area = {
  name: 'schedule',
  seeds: { slots: seedSlots, leaves: seedLeaves },
  columns: { erpApi: { ...photoControlColumns } },
  endpoints: {
    erpApi: [
      ...dayLoadEndpoints,
      ...scheduleLabelEndpoints,
      ...offerEndpoints,
      ...roundEndpoints,
      ...arrangingEndpoints,
      ...planningEndpoints,
      ...rebookingEndpoints,
    ],
  },
}
