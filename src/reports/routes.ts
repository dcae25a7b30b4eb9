import type { RouteRecordRaw } from 'vue-router'

export const reportScreens: RouteRecordRaw[] = [
  // Boards and decisions
  {
    name: 'managementBoards',
    path: '/managementBoards',
    component: () => import('./boards/ManagementBoards.vue'),
    meta: { title: '管理看板', isTab: true, keepAlive: true },
  },
  {
    name: 'storeOverview',
    path: '/storeOverview',
    component: () => import('./boards/overview/StoreOverview.vue'),
    meta: { title: '门店概览', isTab: true, keepAlive: true },
  },
  {
    name: 'decisionAnalysis',
    path: '/decisionAnalysis',
    component: () => import('./decisions/DecisionAnalysis.vue'),
    meta: { title: '决策分析', isTab: true, keepAlive: true },
  },

  // Where customers come from, and where they are lost
  {
    name: 'channelAnalysis',
    path: '/channelAnalysis',
    component: () => import('./lead-analysis/channels/ChannelAnalysis.vue'),
    meta: { title: '渠道分析', isTab: true, keepAlive: true },
  },
  {
    name: 'departAnalysis',
    path: '/departAnalysis',
    component: () => import('./lead-analysis/departments/DepartmentAnalysis.vue'),
    meta: { title: '部门分析', isTab: true, keepAlive: true },
  },
  {
    name: 'reasonAnalysis',
    path: '/reasonAnalysis',
    component: () => import('./lead-analysis/reasons/ReasonAnalysis.vue'),
    meta: { title: '客资原因分析', isTab: true, keepAlive: true },
  },

  // Stores side by side
  {
    name: 'storeRevenue',
    path: '/storeRevenue',
    component: () => import('./stores/StoreReport.vue'),
    props: { report: 'revenue' },
    meta: { title: '门店营收', isTab: true, keepAlive: true },
  },
  {
    name: 'storeCustomers',
    path: '/storeCustomers',
    component: () => import('./stores/StoreReport.vue'),
    props: { report: 'customers' },
    meta: { title: '客户统计', isTab: true, keepAlive: true },
  },
  {
    name: 'orderSources',
    path: '/orderSources',
    component: () => import('./stores/StoreReport.vue'),
    props: { report: 'orderSources' },
    meta: { title: '订单来源', isTab: true, keepAlive: true },
  },
]
