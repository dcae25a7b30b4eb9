import type { Page } from '../common/page'

export const taskQueuesPage: Page = {
  directory: '流程',
  name: '导片队列',
  url: '/guideSheetList',
  sort: 90,
  roles: ['前台', '摄影师', '摄影助理', '初修师', '选片师', '精修师', '设计师'],
}
