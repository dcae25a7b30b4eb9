import type { RouteRecordRaw } from 'vue-router'
import { onlySignedIn } from '@/core/router/signedIn'

export const selectionScreens: RouteRecordRaw[] = []

export const selectionPages: RouteRecordRaw[] = [
  {
    name: 'choosePhotos',
    path: '/choosePhotos',
    component: () => import('./window/SelectionPage.vue'),
    beforeEnter: onlySignedIn,
  },
]
