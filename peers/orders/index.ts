import type { Area } from '../kernel/area'
import { seedOrders } from './seed'

export const orders: Area = {
  name: 'orders',
  seeds: { orders: seedOrders },
}
