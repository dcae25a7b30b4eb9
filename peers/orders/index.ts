import type { Area } from '../common/area'
import { editorChoiceEndpoints, seedShotTypes } from './document/editorChoices'
import { documentEndpoints } from './document/endpoints'
import { schemeEndpoints, seedSchemes } from './document/schemes'
import { importedOrderEndpoints, importEndpoints, seedImportedOrders } from './imported'
import { listEndpoints } from './lists'
import { ordersMenu } from './menu'
import { removalEndpoints } from './removals'
import { reshootEndpoints } from './reshoots'
import { seedOrders } from './seed'

export const orders: Area = {
  name: 'orders',
  seeds: { orders: seedOrders, schemes: seedSchemes, shotTypes: seedShotTypes, importedOrders: seedImportedOrders },
  menu: ordersMenu,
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
