import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const financeScreens: RouteRecordRaw[] = [
  {
    name: 'dailyfinance',
    path: '/dailyfinance',
    component: () => import('./journal/audit/JournalAudit.vue'),
    meta: { title: '资金流水审核', isTab: true, keepAlive: true },
  },
  {
    name: 'flowReport',
    path: '/flowReport',
    component: () => import('./journal/report/JournalReport.vue'),
    meta: { title: '资金流水报表', isTab: true, keepAlive: true },
  },
  {
    name: 'financialStatement',
    path: links.statement,
    component: () => import('./journal/statement/FinancialStatement.vue'),
    meta: { title: '财务报表', isTab: true, keepAlive: true },
  },
  {
    name: 'otherexpenses',
    path: '/otherexpenses',
    component: () => import('./other-income/OtherIncome.vue'),
    meta: { title: '其他收支', isTab: true, keepAlive: true },
  },
  {
    name: 'capitalAccount',
    path: '/capitalAccount',
    component: () => import('./capital-account/CapitalAccount.vue'),
    meta: { title: '资金账户', isTab: true, keepAlive: true },
  },
  {
    name: 'monthReport',
    path: '/monthReport',
    component: () => import('./cash-report/MonthReport.vue'),
    meta: { title: '月度流水报表', isTab: true, keepAlive: true },
  },
  {
    name: 'yearReport',
    path: '/yearReport',
    component: () => import('./cash-report/YearReport.vue'),
    meta: { title: '年度流水报表', isTab: true, keepAlive: true },
  },
  {
    name: 'consumedRevenue',
    path: '/consumedRevenue',
    component: () => import('./prepaid/ConsumedRevenue.vue'),
    meta: { title: '已消化收入', isTab: true, keepAlive: true },
  },
  {
    name: 'prepaidRevenue',
    path: '/prepaidRevenue',
    component: () => import('./prepaid/PrepaidRevenue.vue'),
    meta: { title: '待消化预存', isTab: true, keepAlive: true },
  },
]
