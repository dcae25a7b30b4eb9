import type { RouteRecordRaw } from 'vue-router'
import type { Routes } from '../../src/core/router'
import { shellPages, shellScreens } from '../../src/shell/routes'

const tab = (name: string, title: string, component: RouteRecordRaw['component'], keepAlive = true) =>
  ({ name, path: `/${name}`, component, meta: { title, isTab: true, keepAlive } }) as RouteRecordRaw

const list = () => import('./StandInList.vue')
const page = () => import('./StandInPage.vue')

/** What the journeys of the frame need of its neighbours, in place of their own screens. */
const standIns = {
  screens: [
    tab('standInOrders', '订单管理', list),
    tab('standInPickUp', '取件管理', list),
    tab('standInReport', '营业日报', page, false),
    {
      name: 'derivedRecord',
      path: '/derivedRecord',
      component: page,
      meta: { title: '导出记录', isTab: true, keepAlive: true, showsExports: true },
    },
  ],
  pages: [
    { name: 'import', path: '/import', component: page, meta: { title: '导入' } },
    { name: 'exportLog', path: '/exportLog', component: () => import('./StandInExportLog.vue') },
  ] as RouteRecordRaw[],
}

const without = (routes: RouteRecordRaw[], replaced: RouteRecordRaw[]) =>
  routes.filter(({ path }) => replaced.every((route) => route.path !== path))

export const areas: Routes = {
  frame: () => import('../../src/shell/frame/MainFrame.vue'),
  home: '/home',
  screens: [...without(shellScreens, standIns.screens), ...standIns.screens],
  pages: [...without(shellPages, standIns.pages), ...standIns.pages],
}
