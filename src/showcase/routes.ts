import type { RouteRecordRaw } from 'vue-router'
import { folderUploadPath } from './folder-upload/path'

export const showcaseScreens: RouteRecordRaw[] = [
  // The two designers
  {
    name: 'orderTakingConfig',
    path: '/orderTakingConfig',
    component: () => import('./designer/OrderTakingDesigner.vue'),
    meta: { title: '接单系统', isTab: true, keepAlive: true },
  },

  // Cases
  {
    name: 'orderCaseLibrary',
    path: '/orderCaseLibrary',
    component: () => import('./case-library/CaseLibrary.vue'),
    meta: { title: '案例库', isTab: true, keepAlive: true },
  },
  {
    name: 'caseFolderUpload',
    path: folderUploadPath,
    component: () => import('./folder-upload/FolderUpload.vue'),
    meta: { title: '导入案例', isTab: true, keepAlive: true },
  },

  // Samples, customers' photos, the knowledge base, banners and the manual
]
