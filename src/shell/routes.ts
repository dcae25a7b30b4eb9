import type { RouteRecordRaw } from 'vue-router'
import { onlySignedIn } from '@/core/router/signedIn'
// with the start, since it is the first thing to be seen
import SignIn from './sign-in/SignIn.vue'

/** Screens inside the main frame. */
export const shellScreens: RouteRecordRaw[] = [
  {
    name: 'home',
    path: '/home',
    component: () => import('./home/HomeWorkbench.vue'),
    meta: { title: '首页', isNarrow: true },
  },
  {
    name: 'oftenFunction',
    path: '/oftenFunction',
    component: () => import('./home/often-functions/OftenFunctions.vue'),
    meta: { title: '常用功能', isTab: true, keepAlive: true },
  },
  {
    name: 'systemNotice',
    path: '/systemNotice',
    component: () => import('./home/SystemNotice.vue'),
    meta: { title: '系统通知', isTab: true },
  },
  {
    name: 'editionManage',
    path: '/editionManage',
    component: () => import('./version-notes/VersionNotes.vue'),
    meta: { title: '版本更新', isTab: true, keepAlive: true },
  },
  {
    name: 'setInfo',
    path: '/setInfo',
    component: () => import('./account/AccountSettings.vue'),
    meta: { title: '账号设置', isTab: true },
  },
  {
    name: 'bindMarket',
    path: '/bindMarket',
    component: () => import('./account/MarketingBinding.vue'),
    meta: { title: '营销账号', isTab: true },
  },
]

/** Pages that fill the window. */
export const shellPages: RouteRecordRaw[] = [
  { name: 'login', path: '/login', component: SignIn },
  {
    name: 'storeChoice',
    path: '/storeChoice',
    component: () => import('./store-choice/StoreChoice.vue'),
    beforeEnter: onlySignedIn,
  },
  { name: 'update', path: '/update', component: () => import('./update-window/UpdateWindow.vue') },
]
