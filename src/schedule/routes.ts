import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { forgetView } from './boards/memory'

export const scheduleScreens: RouteRecordRaw[] = [
  {
    name: 'takenControl',
    path: links.scheduleBoard,
    component: () => import('./control-book/ControlBook.vue'),
    meta: { title: '摄控本', isTab: true, keepAlive: true, onTabClose: forgetView },
  },
  {
    name: 'dayTables',
    path: '/dayTables',
    component: () => import('./day-tables/DayTables.vue'),
    meta: { title: '摄控日表', isTab: true, keepAlive: true },
  },
]
