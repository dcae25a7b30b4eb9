import type { Area } from '../common/area'
import { commentMediaEndpoints } from './commentMedia'
import { courseOrderEndpoints, courseOrderPage } from './courseOrders'
import { curriculum, offlineEndpoints, offlineMenu, seedOffline } from './offline'

/** Courses, and what becomes of them. */
export const university: Area = {
  name: 'university',
  seeds: { offline: seedOffline },
  menu: [
    { directory: '素材', name: '会员订单', url: courseOrderPage, roles: 'operator' },
    // a comment leads there
    {
      directory: '素材',
      name: '评论图片审核',
      key: 'commentMedia',
      roles: 'operator',
      buttons: { edit: '审核' },
    },
    ...offlineMenu,
  ],
  endpoints: {
    storeApi: [curriculum],
    openPlatform: [...offlineEndpoints, ...courseOrderEndpoints, ...commentMediaEndpoints],
  },
}
