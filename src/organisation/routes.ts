import type { RouteRecordRaw } from 'vue-router'

export const organisationScreens: RouteRecordRaw[] = [
  {
    name: 'storeData',
    path: '/storeData',
    component: () => import('./group-stores/GroupStores.vue'),
    meta: { title: '集团门店', isTab: true, keepAlive: true },
  },
]
