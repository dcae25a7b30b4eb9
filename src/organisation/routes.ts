import type { RouteComponent, RouteRecordRaw } from 'vue-router'

/** The name is also what the flags of a screen's buttons begin with. */
const screen = (name: string, title: string, component: () => Promise<RouteComponent>): RouteRecordRaw => ({
  name,
  path: `/${name}`,
  component,
  meta: { title, isTab: true, keepAlive: true },
})

export const organisationScreens = [
  screen('administratorlist', '员工管理', () => import('./staff/StaffManagement.vue')),
  screen('role', '角色管理', () => import('./roles/RoleList.vue')),
  screen('dept', '部门管理', () => import('./units/DepartmentList.vue')),
  screen('usergroup', '用户组', () => import('./units/UserGroupList.vue')),
  screen('storeStaff', '员工评价', () => import('./staff-ratings/RatedStaff.vue')),
  screen('groupStaffList', '集团员工', () => import('./group-staff/GroupStaff.vue')),
  screen('ownStore', '门店信息', () => import('./store-information/StoreInformation.vue')),
  screen('storeIntroduction', '门店简介', () => import('./store-introduction/StoreIntroduction.vue')),
  screen('storeData', '集团门店', () => import('./group-stores/GroupStores.vue')),
  screen('moduleShare', '业务共享', () => import('./module-sharing/ModuleSharing.vue')),
  screen('menuManage', '菜单管理', () => import('./menu-entries/MenuEntries.vue')),
]
