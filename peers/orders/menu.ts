import type { Page } from '../common/page'

export const newOrderPage = '/billing'
export const orderListPage = '/orderManage'
export const recycleBinPage = '/orderRecycle'
export const importedOrdersPage = '/importedOrders'

export const ordersMenu: Page[] = [
  {
    directory: '订单',
    name: '开单',
    url: newOrderPage,
    roles: ['前台', '门市'],
    isShortcut: true,
    buttons: { editPhotographerAppointTime: '预约拍摄时间', billing_service_productPrice: '修改服务价格' },
  },
  {
    directory: '订单',
    name: '订单管理',
    url: orderListPage,
    id: 48,
    roles: ['前台', '门市', '网销', '选片师', '财务'],
    isShortcut: true,
    buttons: {
      info: { name: '详细', roles: ['前台', '门市', '选片师', '财务'] },
      InfoEditMyOrder: '仅查看自己的订单详细',
      orderInfoEdit: { name: '修改订单内容', roles: ['前台', '门市'] },
      editPhone: { name: '修改客户电话', roles: ['前台', '门市'] },
      editClothingInfo: { name: '修改服装套数', roles: ['前台', '门市'] },
      printOrderEdit: { name: '编辑打印订单', roles: [] },
      delete: { name: '删除', roles: [] },
      rephotograph: { name: '重拍', roles: ['前台', '门市'] },
    },
  },
  { directory: '订单', name: '订单回收站', url: recycleBinPage, sort: 80, roles: ['前台', '门市', '财务'] },
  { directory: '订单', name: '导入订单', url: importedOrdersPage, sort: 90, roles: ['前台'] },
]
