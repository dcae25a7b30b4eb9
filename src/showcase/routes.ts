import type { RouteRecordRaw } from 'vue-router'

export const showcaseScreens: RouteRecordRaw[] = [
  // The two designers

  // Cases, labels and scheme templates

  // Samples, customers' photos, the knowledge base, banners and the manual
]
