import type { RouteRecordRaw } from 'vue-router'

export const operatorScreens: RouteRecordRaw[] = [
  // The franchise stores, their groups and settings
  {
    name: 'franchiseStoreAdmin',
    path: '/franchiseStoreAdmin',
    component: () => import('./stores/FranchiseStores.vue'),
    meta: { title: '门店管理', isTab: true, keepAlive: true },
  },
  {
    name: 'groupAccounts',
    path: '/groupAccounts',
    component: () => import('./store-groups/GroupAccounts.vue'),
    meta: { title: '集团账号', isTab: true, keepAlive: true },
  },
  {
    name: 'franchiseStoreList',
    path: '/franchiseStoreList',
    component: () => import('./stores/StoreList.vue'),
    meta: { title: '加盟门店', isTab: true, keepAlive: true },
  },

  // Mini-programs and the whitelist
  {
    name: 'miniAppManagement',
    path: '/miniAppManagement',
    component: () => import('./mini-programs/MiniAppManagement.vue'),
    meta: { title: '小程序管理', isTab: true, keepAlive: true },
  },
  {
    name: 'whitelist',
    path: '/whitelist',
    component: () => import('./whitelist/WhitelistPage.vue'),
    meta: { title: '接口白名单', isTab: true, keepAlive: true },
  },

  // Dashboard and reports over all stores
  {
    name: 'operatorDashboard',
    path: '/operatorDashboard',
    component: () => import('./dashboard/OperatorDashboard.vue'),
    meta: { title: '运营看板', isTab: true, keepAlive: true },
  },
  {
    name: 'dataOverview',
    path: '/dataOverview',
    component: () => import('./data-overview/DataOverview.vue'),
    meta: { title: '数据概况', isTab: true, keepAlive: true },
  },
  {
    name: 'storeServiceReport',
    path: '/storeServiceReport',
    component: () => import('./reports/service/ServiceReport.vue'),
    meta: { title: '门店服务报表', isTab: true, keepAlive: true },
  },
  {
    name: 'saleAnalysis',
    path: '/saleAnalysis',
    component: () => import('./reports/sales/SaleAnalysis.vue'),
    meta: { title: '销售分析', isTab: true, keepAlive: true },
  },
  {
    name: 'serverReportMore',
    path: '/serverReportMore',
    component: () => import('./reports/usage/UsageReports.vue'),
    meta: { title: '业绩与产品报表', isTab: true, keepAlive: true },
  },
  {
    name: 'operatorMore',
    path: '/operatorMore',
    component: () => import('./reports/usage/ProductReport.vue'),
    props: { summed: true },
    meta: { title: '产品使用报表', isTab: true, keepAlive: true },
  },
  ...['saleAnalysisDetail', 'marketReportDetail'].map((name) => ({
    name,
    path: `/${name}`,
    component: () => import('./reports/store-data/StoreDataPage.vue'),
    meta: { title: '门店数据', isTab: true, keepAlive: true },
  })),

  // Image servers, problems, feedback, versions and the call log
  {
    name: 'imageServerList',
    path: '/imageServerList',
    component: () => import('./image-servers/ImageServers.vue'),
    meta: { title: '图片服务器', isTab: true, keepAlive: true },
  },
  {
    name: 'feedbackTracking',
    path: '/feedbackTracking',
    component: () => import('./problems/FeedbackTracking.vue'),
    meta: { title: '问题跟踪', isTab: true, keepAlive: true },
  },
  {
    name: 'feedbackList',
    path: '/feedbackList',
    component: () => import('./feedback/FeedbackList.vue'),
    meta: { title: '反馈审核', isTab: true, keepAlive: true },
  },
  {
    name: 'versionNotes',
    path: '/versionNotes',
    component: () => import('./releases/ReleaseNotes.vue'),
    meta: { title: '版本说明', isTab: true, keepAlive: true },
  },
  {
    name: 'appVersions',
    path: '/appVersions',
    component: () => import('./releases/AppVersions.vue'),
    meta: { title: 'APP版本', isTab: true, keepAlive: true },
  },
  {
    name: 'sysLogList',
    path: '/sysLogList',
    component: () => import('./call-log/CallLog.vue'),
    meta: { title: '系统调用日志', isTab: true, keepAlive: true },
  },
]
