import type { Page } from '../organisation/menu-entries/declaration'

export const shellMenu: Page[] = [
  { directory: '系统', id: 901, name: '版本更新', url: '/editionManage', roles: 'everybody' },
  { directory: '系统', id: 902, name: '营销账号', url: '/bindMarket', roles: 'everybody' },
  { directory: '系统', id: 903, name: '常用功能', url: '/oftenFunction', roles: 'everybody' },
]
