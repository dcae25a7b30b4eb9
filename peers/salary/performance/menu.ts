import { performancePage, splitEditors } from '../../common/callers'
import { sightRights } from '../../common/organisation/sight'
import type { Page } from '../../common/page'
import { pieceworkPage } from './piecework'

export const performanceMenu: Page[] = [
  {
    directory: '薪资',
    name: '员工业绩',
    url: performancePage,
    roles: 'everybody',
    buttons: { ...sightRights, achievement: { name: '修改业绩', roles: ['财务'] } },
  },
  {
    directory: '薪资',
    name: '计件统计',
    url: pieceworkPage,
    roles: 'everybody',
    buttons: { ...sightRights, onExport: { name: '导出', roles: ['财务'] } },
  },
  { directory: '薪资', name: '业绩分配比例', url: splitEditors[0], roles: ['财务'] },
]
