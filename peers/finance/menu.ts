import type { Page } from '../organisation/menu-entries/declaration'

export const financeMenu: Page[] = [{ directory: '财务', name: '资金账户', url: '/capitalAccount', roles: ['财务'] }]
