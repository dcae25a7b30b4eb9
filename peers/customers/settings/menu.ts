import type { Page } from '../../common/page'

export const settingsMenu: Page[] = [
  { directory: '客资', name: '客资设置', url: '/customerSettings', roles: [] },
  { directory: '客资', name: '客资类型', url: '/shotTypeDictionary', roles: [] },
  { directory: '客资', name: '门店字典', url: '/storeDictionary', roles: [] },
]

export const settingsPage = '/customerSettings'
/** Reminders have a page of their own, too. */
export const reminderPages = [settingsPage, '/remindSetting']
