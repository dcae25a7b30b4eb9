import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { onlySignedIn } from '@/core/router/signedIn'

export const printingScreens: RouteRecordRaw[] = [
  {
    name: 'derivedRecord',
    path: links.exportRecords,
    component: () => import('./downloads/ExportRecordsScreen.vue'),
    meta: { title: '导出记录', isTab: true, showsExports: true },
  },
]

export const printingPages: RouteRecordRaw[] = [
  {
    name: 'exportLog',
    path: links.exportWindow,
    component: () => import('./downloads/EmbeddedExports.vue'),
    beforeEnter: onlySignedIn,
  },
]
