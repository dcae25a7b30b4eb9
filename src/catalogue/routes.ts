import type { RouteRecordRaw } from 'vue-router'

export const catalogueScreens: RouteRecordRaw[] = [
  {
    name: 'serviceType',
    path: '/serviceType',
    component: () => import('./service-types/ServiceTypeList.vue'),
    meta: { title: '服务类型', isTab: true, keepAlive: true },
  },
]
