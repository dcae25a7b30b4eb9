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
