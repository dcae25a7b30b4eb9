import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const paymentScreens: RouteRecordRaw[] = [
  {
    name: 'theGuestPayment',
    path: links.payments,
    component: () => import('./guest-payments/GuestPayments.vue'),
    meta: { title: '客户收款', isTab: true, keepAlive: true },
  },
]
