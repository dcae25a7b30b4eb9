import type { RouteRecordRaw } from 'vue-router'

export const salaryScreens: RouteRecordRaw[] = [
  // Performance, its shares and piecework

  // Salary plans and what a month comes to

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
