import type { RouteRecordRaw } from 'vue-router'

export const catalogueScreens: RouteRecordRaw[] = [
  {
    name: 'productList',
    path: '/productList',
    component: () => import('./products/ProductList.vue'),
    meta: { title: '产品管理', isTab: true, keepAlive: true },
  },
  {
    name: 'serviceType',
    path: '/serviceType',
    component: () => import('./service-types/ServiceTypeList.vue'),
    meta: { title: '服务类型', isTab: true, keepAlive: true },
  },
]
