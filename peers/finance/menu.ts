import type { Page } from '../common/page'
import { cashReportMenu } from './cash-report'
import { journalMenu } from './journal/menu'
import { otherIncomeMenu } from './other-income/menu'
import { prepaidMenu } from './prepaid'

export const financeMenu: Page[] = [
  otherIncomeMenu,
  ...journalMenu,
  ...cashReportMenu,
  ...prepaidMenu,
  { directory: '财务', name: '资金账户', url: '/capitalAccount', roles: ['财务'] },
]
