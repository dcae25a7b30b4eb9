import type { Area } from '../kernel/area'
import { dayLoadEndpoints } from './dayLoads'
import { scheduleLabelEndpoints } from './labels'
import { seedSlots } from './seed'

export const schedule: Area = {
  name: 'schedule',
  seeds: { slots: seedSlots },
  endpoints: { erpApi: [...dayLoadEndpoints, ...scheduleLabelEndpoints] },
}
