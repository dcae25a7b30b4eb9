import type { Area } from '../kernel/area'
import { dayLoadEndpoints } from './dayLoads'
import { scheduleLabelEndpoints } from './labels'

export const schedule: Area = {
  name: 'schedule',
  endpoints: { erpApi: [...dayLoadEndpoints, ...scheduleLabelEndpoints] },
}
