import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const deliveryScreens: RouteRecordRaw[] = [
  {
    name: 'pickUp',
    path: links.pickup,
    component: () => import('./pickup/PickUp.vue'),
    meta: { title: '发片取件', isTab: true, keepAlive: true },
  },
]
