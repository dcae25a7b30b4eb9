import type { Page } from '../organisation/menu-entries/declaration'

export const shellMenu: Page[] = [
  { directory: '系统', name: '版本更新', url: '/editionManage', roles: 'everybody' },
  { directory: '系统', name: '营销账号', url: '/bindMarket', roles: 'everybody' },
  { directory: '系统', name: '常用功能', url: '/oftenFunction', roles: 'everybody' },
]
