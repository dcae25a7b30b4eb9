import type { RouteRecordRaw } from 'vue-router'

export const materialScreens: RouteRecordRaw[] = [
  // Articles, talks and image-texts, with their labels and audits

  // Categories, and what is filed under them
  {
    name: 'studioVideo',
    path: '/studioVideo',
    component: () => import('./videos/StudioVideos.vue'),
    meta: { title: '视频管理', isTab: true, keepAlive: true },
  },

  // Files, help and reading
  {
    name: 'fileLibrary',
    path: '/fileLibrary',
    component: () => import('./files/FileLibrary.vue'),
    meta: { title: '文件库', isTab: true, keepAlive: true },
  },

  // What customers see in their app
  {
    name: 'discoverArticle',
    path: '/discoverArticle',
    component: () => import('./customer-app/discover/DiscoverArticles.vue'),
    meta: { title: '发现文章', isTab: true, keepAlive: true },
  },
]
