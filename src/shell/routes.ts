import type { RouteRecordRaw } from 'vue-router'

/** Screens inside the main frame. */
export const shellScreens: RouteRecordRaw[] = [
  { name: 'home', path: '/home', component: () => import('./home/HomeWorkbench.vue'), meta: { title: '首页' } },
]

/** Pages that fill the window. */
export const shellPages: RouteRecordRaw[] = [
  { name: 'login', path: '/login', component: () => import('./sign-in/SignIn.vue') },
  { name: 'storeChoice', path: '/storeChoice', component: () => import('./store-choice/StoreChoice.vue') },
  { name: 'update', path: '/update', component: () => import('./update-window/UpdateWindow.vue') },
]
