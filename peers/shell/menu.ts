import { contentTeam } from '../common/callers'
import type { Page } from '../common/page'

export const shellMenu: Page[] = [
  { directory: '系统', id: 901, name: '版本更新', url: '/editionManage', roles: 'everybody' },
  { directory: '系统', id: 902, name: '营销账号', url: '/bindMarket', roles: 'everybody' },
  { directory: '系统', id: 903, name: '常用功能', url: '/oftenFunction', roles: 'everybody' },
  {
    directory: '平台运营',
    name: '共享内容',
    roles: 'operator',
    rights: { [contentTeam]: '维护知识库、营销案例和标签' },
  },
]
