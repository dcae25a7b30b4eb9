import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const customerScreens: RouteRecordRaw[] = [
  {
    name: 'clientResourceManage',
    path: links.customers,
    component: () => import('./customer-list/CustomerList.vue'),
    meta: { title: '客资管理', isTab: true, keepAlive: true },
  },
]
