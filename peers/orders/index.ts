import type { Area } from '../common/area'
import { orderListColumns } from '../common/orders/columns'
import { importedOrderEndpoints, importEndpoints, seedImportedOrders } from './imported'
import { billingColumns, billingPage, seedSchemes } from './document/declarations'
import { editorChoiceEndpoints, seedShotTypes } from './document/editorChoices'
import { documentEndpoints, schemeEndpoints } from './document/endpoints'
import { listEndpoints } from './lists'
import { ordersMenu } from './menu'
import { removalEndpoints } from './removals'
import { reshootEndpoints } from './reshoots'
import { seedOrders } from './seed'

export const orders: Area = {
  name: 'orders',
  seeds: { orders: seedOrders, schemes: seedSchemes, shotTypes: seedShotTypes, importedOrders: seedImportedOrders },
  menu: [billingPage, ...ordersMenu],
  columns: { erpApi: { ...orderListColumns, ...billingColumns } },
  endpoints: {
    groupOrderSystem: schemeEndpoints,
    openPlatform: importedOrderEndpoints,
    uploads: importEndpoints,
    erpApi: [
      ...documentEndpoints,
      ...editorChoiceEndpoints,
      ...listEndpoints,
      ...removalEndpoints,
      ...reshootEndpoints,
    ],
  },
}

export type * from './document/records'
