import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { onlySignedIn } from '@/core/router/signedIn'

export const stageScreens: RouteRecordRaw[] = [
  {
    name: 'takePhotos',
    path: links.shootings,
    component: () => import('./shooting/ShootingList.vue'),
    meta: { title: '拍照', isTab: true, keepAlive: true },
  },
  {
    name: 'retouching',
    path: '/retouching',
    component: () => import('./retouching/RetouchingList.vue'),
    meta: { title: '初修', isTab: true, keepAlive: true },
  },
  {
    name: 'exquisiteRepair',
    path: '/exquisiteRepair',
    component: () => import('./fine-retouch/FineRetouchList.vue'),
    meta: { title: '精修', isTab: true, keepAlive: true },
  },
  {
    name: 'design',
    path: '/design',
    component: () => import('./design/DesignList.vue'),
    meta: { title: '设计', isTab: true, keepAlive: true },
  },
  {
    name: 'digitalDesign',
    path: '/digitalDesign',
    component: () => import('./digital-design/DigitalDesign.vue'),
    meta: { title: '数码设计', isTab: true, keepAlive: true },
  },
  {
    name: 'guideSheetList',
    path: '/guideSheetList',
    component: () => import('./image-tasks/ImageTasks.vue'),
    meta: { title: '导片队列', isTab: true, keepAlive: true },
  },
]

export const stagePages: RouteRecordRaw[] = [
  {
    name: 'import',
    path: links.importWindow,
    component: () => import('./import-window/ImportWindow.vue'),
    beforeEnter: onlySignedIn,
    meta: { title: '导入进度' },
  },
]
