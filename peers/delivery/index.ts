import type { Area } from '../kernel/area'
import { batchEndpoints } from './batches'
import { pickupColumns } from './pickupColumns'
import { pickupMenu } from './pickupMenu'
import { seedPickup } from './pickupSeed'
import { productListEndpoints } from './productList'
import { progressEndpoints } from './progressEndpoints'

export const delivery: Area = {
  name: 'delivery',
  seeds: { pickup: seedPickup },
  menu: [...pickupMenu],
  columns: { erpApi: { ...pickupColumns } },
  endpoints: {
    erpApi: [...progressEndpoints, ...productListEndpoints, ...batchEndpoints],
  },
}
