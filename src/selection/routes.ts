import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { onlySignedIn } from '@/core/router/signedIn'

export const selectionScreens: RouteRecordRaw[] = [
  {
    name: 'choosePhotosList',
    path: links.selections,
    component: () => import('./list/SelectionList.vue'),
    meta: { title: '选片', isTab: true, keepAlive: true },
  },
]

export const selectionPages: RouteRecordRaw[] = [
  {
    name: 'choosePhotos',
    path: links.selectionWindow,
    component: () => import('./window/SelectionPage.vue'),
    beforeEnter: onlySignedIn,
  },
]
