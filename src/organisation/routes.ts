import type { RouteRecordRaw } from 'vue-router'

export const organisationScreens: RouteRecordRaw[] = [
  {
    name: 'role',
    path: '/role',
    component: () => import('./roles/RoleList.vue'),
    meta: { title: '角色管理', isTab: true, keepAlive: true },
  },
  {
    name: 'menuManage',
    path: '/menuManage',
    component: () => import('./menu-entries/MenuEntries.vue'),
    meta: { title: '菜单管理', isTab: true, keepAlive: true },
  },
  {
    name: 'storeData',
    path: '/storeData',
    component: () => import('./group-stores/GroupStores.vue'),
    meta: { title: '集团门店', isTab: true, keepAlive: true },
  },
]
