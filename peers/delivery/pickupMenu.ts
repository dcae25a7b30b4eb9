import type { Page } from '../common/page'

export const pickupMenu: Page[] = [
  {
    directory: '流程',
    name: '发片取件',
    url: '/pickUp',
    sort: 60,
    roles: ['前台', '门市', '取件员'],
    buttons: {
      updateProductFactory: { name: '更换厂家', roles: [] },
      purchasePrice: { name: '查看进价', roles: [] },
    },
  },
]
