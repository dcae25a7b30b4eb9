import type { RouteRecordRaw } from 'vue-router'

export const showcaseScreens: RouteRecordRaw[] = [
  // The two designers
  {
    name: 'orderTakingConfig',
    path: '/orderTakingConfig',
    component: () => import('./designer/OrderTakingDesigner.vue'),
    meta: { title: '接单系统', isTab: true, keepAlive: true },
  },

  // Cases, labels and scheme templates

  // Samples, customers' photos, the knowledge base, banners and the manual
]
