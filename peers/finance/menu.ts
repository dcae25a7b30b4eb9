import type { Page } from '../organisation/menu-entries/declaration'
import { otherIncomeMenu } from './other-income/menu'

export const financeMenu: Page[] = [
  otherIncomeMenu,
  { directory: '财务', name: '资金账户', url: '/capitalAccount', roles: ['财务'] },
]
