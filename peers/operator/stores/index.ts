import type { Area } from '../../common/area'
import { groupPage, storeAdminPage } from '../../common/callers'
import { storeAdminEndpoints, storeExportEndpoint, storeListPage } from './admin'
import { groupEndpoints } from './groups'
import { membershipEndpoints } from './membership'
import { seedFranchiseStores, seedStoreServices } from './seed'
import { authorisationEndpoint, storeSettingEndpoints } from './settings'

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
      buttons: { show: '查看', account_manage: '账号管理', account_manages: '接单点', delete: '删除' },
    },
    {
      directory: '平台运营',
      name: '集团账号',
      url: groupPage,
      roles: 'operator',
      buttons: { save: '添加、编辑', delete: '删除' },
    },
    { directory: '平台运营', name: '加盟门店', url: storeListPage, roles: 'operator' },
  ],
  endpoints: {
    storeApi: [...storeAdminEndpoints, ...groupEndpoints],
    erpApi: [storeExportEndpoint],
    openPlatform: [...storeSettingEndpoints, ...membershipEndpoints],
    groupOrderSystem: [authorisationEndpoint],
  },
}
