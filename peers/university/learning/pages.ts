import type { Page } from '../../common/page'

/** Whoever has it may call all that learners do, for themselves. */
export const learnerPage = '/ShadowHome'

export const learnerPages: Page[] = [{ directory: '商学院', name: '在线学习', url: learnerPage, roles: 'everybody' }]
