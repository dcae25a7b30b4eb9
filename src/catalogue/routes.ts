import type { RouteRecordRaw } from 'vue-router'
import { isStoreOfKind } from '@/common/stores/storeTypes'

const packageEditor = () => import('./PackageEditor.vue')

export const catalogueScreens: RouteRecordRaw[] = [
  {
    name: 'productList',
    path: '/productList',
    component: () => import('./products/ProductList.vue'),
    meta: { title: '产品管理', isTab: true, keepAlive: true },
  },
  {
    name: 'priceManage',
    path: '/priceManage',
    component: () => import('./package-list/PackageList.vue'),
    meta: { title: '套系管理', isTab: true, keepAlive: true },
    // whoever comes from a package editor wants to see what they saved
    beforeEnter: (to, from) => void (to.meta.startsAfresh = from.path.startsWith('/productLine/')),
  },
  {
    name: 'serviceType',
    path: '/serviceType',
    component: () => import('./service-types/ServiceTypeList.vue'),
    meta: { title: '服务类型', isTab: true, keepAlive: true },
  },
  // part of the package list: without tabs of their own
  {
    name: 'productLineaddProduct',
    path: '/productLine/addProduct',
    component: packageEditor,
    meta: { title: '创建套系' },
  },
  {
    name: 'productLinemodificationProduct',
    path: '/productLine/modificationProduct/:id',
    component: packageEditor,
    meta: { title: '编辑套系' },
  },
  {
    name: 'productLineaddProductWedding',
    path: '/productLine/addProductWedding',
    component: packageEditor,
    meta: { title: '创建套系', replacedBy: () => '/productLine/addProduct' },
  },
  {
    name: 'productLinemodificationProductWedding',
    path: '/productLine/modificationProductWedding/:id',
    component: packageEditor,
    meta: {
      title: '编辑套系',
      replacedBy: ({ path }) => (isStoreOfKind('child', 'wedding') ? path.replace('Wedding', '') : undefined),
    },
  },
]
