import type { Router, RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { restoreOrderDetailRoute } from '@/common/order-detail/detailRoutes'

const orderEditor = () => import('./order-editor/OrderEditorTab.vue')

export const orderScreens: RouteRecordRaw[] = [
  {
    name: 'billing',
    path: links.billing,
    component: () => import('./billing/NewOrder.vue'),
    meta: { title: '开单', isTab: true, keepAlive: true },
  },
  {
    name: 'billingWedding',
    path: '/billingWedding',
    component: () => import('./billing/NewOrder.vue'),
    meta: { title: '开单', replacedBy: ({ fullPath }) => fullPath.replace('Wedding', '') },
  },
  {
    name: 'orderManage',
    path: links.orders,
    component: () => import('./order-list/OrderList.vue'),
    meta: { title: '订单管理', isTab: true, keepAlive: true },
  },
  {
    name: 'orderDetails',
    path: links.orderEditor,
    component: orderEditor,
    meta: { title: '订单详情', isTab: true, keepAlive: true },
  },
  {
    name: 'orderDetailsWedding',
    path: '/orderDetailsWedding',
    component: orderEditor,
    meta: { title: '订单详情', replacedBy: ({ fullPath }) => fullPath.replace('Wedding', '') },
  },
  {
    name: 'orderCustomers',
    path: '/orderCustomers',
    component: orderEditor,
    props: { page: 'customers' },
    meta: { title: '修改客户与套系', isTab: true, keepAlive: true },
  },
  {
    name: 'orderRecycle',
    path: '/orderRecycle',
    component: () => import('./recycle-bin/RecycleBin.vue'),
    meta: { title: '订单回收站', isTab: true, keepAlive: true },
  },
  {
    name: 'importedOrders',
    path: '/importedOrders',
    component: () => import('./imported-orders/ImportedOrders.vue'),
    meta: { title: '导入订单', isTab: true, keepAlive: true },
  },
]

/** The screen of the order-detail tabs, whose routes are made as they are opened. */
export const orderDetailScreen = () => import('./billing/OrderDetailTab.vue')
export const restoreOrderTabs = (router: Router) => restoreOrderDetailRoute(router, orderDetailScreen)
