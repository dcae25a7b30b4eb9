import type { Area } from '../common/area'
import { roundEndpoints } from './arrangedRound'
import { arrangingEndpoints } from './arranging'
import { scheduleLabelEndpoints } from './labels'
import { scheduleMenu } from './menu'
import { offerEndpoints } from './offers'
import { planningEndpoints } from './planning'
import { rebookingEndpoints } from './rebooking'
import { seedLeaves, seedSlots } from './seed'

export const schedule: Area = {
  name: 'schedule',
  seeds: { slots: seedSlots, leaves: seedLeaves },
  menu: scheduleMenu,
  endpoints: {
    erpApi: [
      ...scheduleLabelEndpoints,
      ...offerEndpoints,
      ...roundEndpoints,
      ...arrangingEndpoints,
      ...planningEndpoints,
      ...rebookingEndpoints,
    ],
  },
}
