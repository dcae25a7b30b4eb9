import type { Area } from '../kernel/area'
import { pickupMenu } from './pickupMenu'
import { seedPickup } from './pickupSeed'
import { progressEndpoints } from './progressEndpoints'

export const delivery: Area = {
  name: 'delivery',
  seeds: { pickup: seedPickup },
  menu: [...pickupMenu],
  endpoints: {
    erpApi: [...progressEndpoints],
  },
}
