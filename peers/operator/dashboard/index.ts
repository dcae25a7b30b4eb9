import type { Area } from '../../common/area'
import { newStoresEndpoint } from './newStores'
import { productEndpoints } from './productUse'
import { rankingEndpoints } from './ranking'
import { visitEndpoints } from './visits'

/** What the operator sees first of all stores. */
export const operatorDashboard: Area = {
  name: 'operatorDashboard',
  menu: [
    { directory: '平台运营', name: '运营看板', url: '/operatorDashboard', sort: 1, roles: 'operator' },
    { directory: '平台运营', name: '数据概况', url: '/dataOverview', sort: 2, roles: 'operator' },
  ],
  endpoints: {
    storeApi: [...productEndpoints, ...rankingEndpoints],
    openPlatform: [newStoresEndpoint],
    erpApi: visitEndpoints,
  },
}
