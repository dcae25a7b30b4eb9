import type { Page } from '../../common/page'
import { commentEndpoints, commentPage } from './comments'
import { courseEndpoints, coursePage } from './courses'
import { scheduleEndpoints } from './schedules'

export { curriculum } from './curriculum'
export { seedOffline } from './seed'

const directory = '商学院'

/** What stores book at the operator's, its dates, and what learners say of it. */
export const offlineMenu: Page[] = [
  { directory, name: '线下课程', url: '/offlineCourseList', roles: 'everybody' },
  { directory, name: '线下课程管理', url: coursePage, roles: 'operator' },
  { directory, name: '线下评论审核', url: commentPage, roles: 'operator' },
]
export const offlineEndpoints = [...courseEndpoints, ...scheduleEndpoints, ...commentEndpoints]
