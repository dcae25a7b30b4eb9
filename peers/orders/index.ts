import type { Area } from '../kernel/area'
import { orderListColumns } from './columns'
import { listEndpoints } from './lists'
import { ordersMenu } from './menu'
import { seedOrders } from './seed'

export const orders: Area = {
  name: 'orders',
  seeds: { orders: seedOrders },
  menu: ordersMenu,
  columns: { erpApi: orderListColumns },
  endpoints: { erpApi: [...listEndpoints] },
}
