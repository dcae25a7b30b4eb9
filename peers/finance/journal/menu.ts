import type { Page } from '../../common/page'

export const auditPage = '/dailyfinance'
export const reportPage = '/flowReport'
export const statementPage = '/financialStatement'

export const journalMenu: Page[] = [
  {
    directory: '财务',
    name: '资金流水审核',
    url: auditPage,
    roles: ['财务'],
    buttons: {
      examine: '审核',
      cancelAudit: '撤销审核',
      nearlyThreeDate: { name: '仅可查询近三天', roles: [], only: true },
    },
  },
  { directory: '财务', name: '资金流水报表', url: reportPage, roles: ['财务'] },
  { directory: '财务', name: '财务报表', url: statementPage, roles: ['财务'] },
]
