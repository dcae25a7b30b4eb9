import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const deliveryScreens: RouteRecordRaw[] = [
  {
    name: 'pickUp',
    path: links.pickup,
    component: () => import('./pickup/PickUp.vue'),
    meta: { title: '发片取件', isTab: true, keepAlive: true },
  },
  {
    name: 'sendOutConfirmation',
    path: links.sendOutConfirmation,
    component: () => import('./send-out/SendOutConfirmation.vue'),
    meta: { title: '发片/返工确认', isTab: true, keepAlive: true },
  },
  {
    name: 'processBoard',
    path: '/processBoard',
    component: () => import('./process-board/ProcessBoard.vue'),
    meta: { title: '流程管控', isTab: true, keepAlive: true },
  },
  {
    name: 'reworkRecords',
    path: '/reworkRecords',
    component: () => import('./reworks/ReworkRecords.vue'),
    meta: { title: '返工记录', isTab: true, keepAlive: true },
  },
  {
    name: 'earlyPickUp',
    path: '/earlyPickUp',
    component: () => import('./early-pickup/EarlyPickUp.vue'),
    meta: { title: '发片取件（旧版）', isTab: true },
  },
]
