import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { onlySignedIn } from '@/core/router/signedIn'
import { folderUploadPath } from './folder-upload/path'

export const showcaseScreens: RouteRecordRaw[] = [
  // The two designers
  {
    name: 'orderTakingConfig',
    path: '/orderTakingConfig',
    component: () => import('./designer/OrderTakingDesigner.vue'),
    meta: { title: '接单系统', isTab: true, keepAlive: true },
  },
  {
    name: 'siteDesigner',
    path: '/siteDesigner',
    component: () => import('./designer/SiteDesigner.vue'),
    meta: { title: '微官网', isTab: true, keepAlive: true },
  },

  // Cases
  {
    name: 'orderCaseLibrary',
    path: '/orderCaseLibrary',
    component: () => import('./case-library/CaseLibrary.vue'),
    meta: { title: '案例库', isTab: true, keepAlive: true },
  },
  {
    name: 'caseFolderUpload',
    path: folderUploadPath,
    component: () => import('./folder-upload/FolderUpload.vue'),
    meta: { title: '导入案例', isTab: true, keepAlive: true },
  },

  // Samples, customers' photos, the knowledge base, banners and the manual
  {
    name: 'knowledgeBase',
    path: links.knowledgeBase,
    component: () => import('./knowledge-base/KnowledgeBase.vue'),
    meta: { title: '知识库', isTab: true, keepAlive: true },
  },
  {
    name: 'sampleLibraryEditor',
    path: '/sampleLibraryEditor',
    component: () => import('./samples/SampleEditor.vue'),
    meta: { title: '样片库', isTab: true, keepAlive: true },
  },
  {
    name: 'sampleLibraryStore',
    path: '/sampleLibraryStore',
    component: () => import('./samples/SampleStore.vue'),
    meta: { title: '样片库', isTab: true, keepAlive: true },
  },
  {
    name: 'sampleShareList',
    path: '/sampleShareList',
    component: () => import('./customer-photos/CustomerPhotos.vue'),
    meta: { title: '客片共享', isTab: true, keepAlive: true },
  },
  {
    name: 'bannerManage',
    path: '/bannerManage',
    component: () => import('./banners/Banners.vue'),
    meta: { title: '轮播图', isTab: true, keepAlive: true },
  },
  {
    name: 'universityBannerManage',
    path: '/universityBannerManage',
    component: () => import('./banners/TrainingBanners.vue'),
    meta: { title: '商学院轮播图', isTab: true, keepAlive: true },
  },
  {
    name: 'orderManualManage',
    path: '/orderManualManage',
    component: () => import('./manual/ManualPages.vue'),
    meta: { title: '接单手册', isTab: true, keepAlive: true },
  },
]

export const showcasePages: RouteRecordRaw[] = [
  {
    name: 'orderTaking',
    path: links.showcaseWindow,
    component: () => import('./counter/CounterPage.vue'),
    beforeEnter: onlySignedIn,
  },
]
