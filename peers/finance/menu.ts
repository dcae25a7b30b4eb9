import type { Page } from '../organisation/menu-entries/declaration'

export const financeMenu: Page[] = []
