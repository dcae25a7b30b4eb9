import type { Page } from '../common/page'

export const customersPage = '/clientResourceManage'

/** The rights that `systemUser/permission` tells, by their `perms`. */
export const crmRights = {
  acrossStoreTransfer: 'CRM_ACROSS_STORE_TRANSFER',
  acrossStoreAllot: 'CRM_ACROSS_STORE_ALLOT',
  fishCustomer: 'CRM_FISH_CUSTOMER',
  addLabel: 'CRM_ADD_LABEL',
  followOthers: 'CRM_FOLLOW_OTHERS',
} as const

export const customersMenu: Page[] = [
  {
    directory: '客资',
    name: '客资管理',
    url: customersPage,
    isShortcut: true,
    roles: ['前台', '门市', '网销', '邀约'],
    buttons: {
      add: '录入',
      edit: '编辑与跟进',
      transfer: '转移',
      allot: { name: '分配', roles: ['前台'] },
      changeChannel: '修改渠道',
      merge: { name: '合并', roles: ['前台'] },
      highSeas: '移入公海',
      import: { name: '导入', roles: ['前台', '网销'] },
      export: { name: '导出', roles: ['前台'] },
      delete: { name: '删除', roles: [] },
      audit: { name: '审核', roles: [] },
    },
    rights: {
      [crmRights.followOthers]: { name: '跟进他人的客资', roles: ['前台'] },
      [crmRights.fishCustomer]: '捞取公海客资',
      [crmRights.addLabel]: { name: '新建标签', roles: ['前台'] },
      [crmRights.acrossStoreTransfer]: { name: '跨店转移', roles: [] },
      [crmRights.acrossStoreAllot]: { name: '跨店分配', roles: [] },
    },
  },
]
