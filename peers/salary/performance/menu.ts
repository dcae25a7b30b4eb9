import { performancePage, splitEditors } from '../../common/callers'
import { sightRights } from '../../common/organisation/sight'
import type { Page } from '../../common/page'

export const performanceMenu: Page[] = [
  {
    directory: '薪资',
    name: '员工业绩',
    url: performancePage,
    roles: 'everybody',
    buttons: { ...sightRights, achievement: { name: '修改业绩', roles: ['财务'] } },
  },
  { directory: '薪资', name: '业绩分配比例', url: splitEditors[0], roles: ['财务'] },
]
