import type { Area } from '../../common/area'
import { storeAdminPage } from '../../common/callers'
import { storeAdminEndpoints, storeExportEndpoint } from './admin'
import { seedFranchiseStores, seedStoreServices } from './seed'

/** The franchise stores, their groups and settings. */
export const franchiseStores: Area = {
  name: 'franchiseStores',
  seeds: { stores: seedFranchiseStores, services: seedStoreServices },
  menu: [
    {
      directory: '平台运营',
      name: '门店管理',
      url: storeAdminPage,
      roles: 'operator',
      buttons: { account_manage: '账号管理', delete: '删除' },
    },
  ],
  endpoints: { storeApi: storeAdminEndpoints, erpApi: [storeExportEndpoint] },
}
