import type { Page } from '../organisation/menu-entries/declaration'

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

/** For all who move products: on the pickup screen, or in the panel that other screens show. */
export const productMovers = ['/pickUp', '/processBoard', 'design_send']
