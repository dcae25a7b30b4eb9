import type { Area } from '../../common/area'
import type { Page } from '../../common/page'
import { commentMediaEndpoints } from './commentMedia'
import { commentEndpoints, commentPage } from './comments'
import { courseOrderEndpoints, courseOrderPage } from './courseOrders'
import { courseEndpoints, coursePage } from './courses'
import { curriculum } from './curriculum'
import { scheduleEndpoints } from './schedules'
import { seedOffline } from './seed'

const menu: Page[] = [
  { directory: '素材', name: '会员订单', url: courseOrderPage, roles: 'operator' },
  // a comment leads there
  {
    directory: '素材',
    name: '评论图片审核',
    key: 'commentMedia',
    roles: 'operator',
    buttons: { edit: '审核' },
  },
  { directory: '商学院', name: '线下课程', url: '/offlineCourseList', roles: 'everybody' },
  { directory: '商学院', name: '线下课程管理', url: coursePage, roles: 'operator' },
  { directory: '商学院', name: '线下评论审核', url: commentPage, roles: 'operator' },
]

/** What stores book at the operator's: courses with their dates, who booked them, and what learners say. */
export const offlineCourses: Area = {
  // demo studios that exist know the seed by it
  name: 'university',
  seeds: { offline: seedOffline },
  menu,
  endpoints: {
    storeApi: [curriculum],
    openPlatform: [
      ...courseEndpoints,
      ...scheduleEndpoints,
      ...commentEndpoints,
      ...courseOrderEndpoints,
      ...commentMediaEndpoints,
    ],
  },
}
