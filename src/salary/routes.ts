import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const salaryScreens: RouteRecordRaw[] = [
  // Performance, its shares and piecework
  {
    name: 'performance',
    path: links.performance,
    component: () => import('./performance/PerformanceList.vue'),
    meta: { title: '员工业绩', isTab: true, keepAlive: true },
  },
  {
    name: 'pieceStatistics',
    path: '/pieceStatistics',
    component: () => import('./piecework/PieceStatistics.vue'),
    meta: { title: '计件统计', isTab: true, keepAlive: true },
  },
  {
    name: 'splitSettings',
    path: '/splitSettings',
    component: () => import('./split-settings/SplitSettings.vue'),
    meta: { title: '业绩分配比例', isTab: true, keepAlive: true },
  },

  // Salary plans and what a month comes to
  {
    name: 'salaryPlan',
    path: '/salaryPlan',
    component: () => import('./plans/SalaryPlans.vue'),
    meta: { title: '薪资方案设置', isTab: true, keepAlive: true },
  },
  {
    name: 'salaryCalculation',
    path: '/salaryCalculation',
    component: () => import('./salaries/SalaryList.vue'),
    meta: { title: '薪资计算', isTab: true, keepAlive: true },
  },

  // What customers say of staff, rewards and penalties
  {
    name: 'evaluation',
    path: '/evaluation',
    component: () => import('./evaluations/EvaluationPage.vue'),
    meta: { title: '客户评价', isTab: true, keepAlive: true },
  },
  {
    name: 'staffSystem',
    path: '/staffSystem',
    component: () => import('./rewards/RewardList.vue'),
    meta: { title: '奖罚管理', isTab: true, keepAlive: true },
  },
]
