import type { Area } from '../kernel/area'
import { orderListColumns } from './columns'
import { importedOrderEndpoints, importEndpoints, seedImportedOrders } from './imported'
import { listEndpoints } from './lists'
import { ordersMenu } from './menu'
import { removalEndpoints } from './removals'
import { reshootEndpoints } from './reshoots'
import { seedOrders } from './seed'

export const orders: Area = {
  name: 'orders',
  seeds: { orders: seedOrders, importedOrders: seedImportedOrders },
  menu: ordersMenu,
  columns: { erpApi: orderListColumns },
  endpoints: {
    openPlatform: importedOrderEndpoints,
    uploads: importEndpoints,
    erpApi: [...listEndpoints, ...removalEndpoints, ...reshootEndpoints],
  },
}
