import type { RouteRecordRaw } from 'vue-router'

export const financeScreens: RouteRecordRaw[] = [
  {
    name: 'capitalAccount',
    path: '/capitalAccount',
    component: () => import('./capital-account/CapitalAccount.vue'),
    meta: { title: '资金账户', isTab: true, keepAlive: true },
  },
  {
    name: 'yearReport',
    path: '/yearReport',
    component: () => import('./cash-report/YearReport.vue'),
    meta: { title: '年度流水报表', isTab: true, keepAlive: true },
  },
]
