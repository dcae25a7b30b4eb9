import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const paymentScreens: RouteRecordRaw[] = [
  {
    name: 'theGuestPayment',
    path: links.payments,
    component: () => import('./guest-payments/GuestPayments.vue'),
    meta: { title: '客户收款', isTab: true, keepAlive: true },
  },
  {
    name: 'memberList',
    path: '/memberList',
    component: () => import('./member-cards/CardList.vue'),
    meta: { title: '会员卡', isTab: true, keepAlive: true },
  },
  {
    name: 'memberCards',
    path: '/memberCards',
    component: () => import('./member-cards/simple/SimpleCardList.vue'),
    meta: { title: '会员卡（简版）', isTab: true, keepAlive: true },
  },
]
