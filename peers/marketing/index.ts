import type { Area } from '../common/area'
import { editorEndpoints } from './activities/editors'
import { activityColumns, deleteEndpoint, listEndpoints } from './activities/list'
import { roundActivityEndpoints } from './activities/rounds'
import { seedActivities } from './activities/seedActivities'
import { seedCoupons } from './coupons/records'
import { seedGoodsOrders } from './goodsOrders/records'
import { codeEndpoints } from './customerPage'
import { activityPages } from './menu'
import { rewardGoods } from './rewards'
import { seedSignUps } from './signUps/seedSignUps'

const activities: Area = {
  name: 'activities',
  seeds: { activities: seedActivities, signUps: seedSignUps, goodsOrders: seedGoodsOrders, coupons: seedCoupons },
  menu: activityPages,
  columns: { marketing: { activities: activityColumns } },
  endpoints: {
    marketing: [...listEndpoints, ...editorEndpoints, ...roundActivityEndpoints, ...codeEndpoints],
    openPlatform: [deleteEndpoint],
  },
}

/** Activities that customers take part in on their phones, and what they earn and buy by them. */
export const marketing: Area[] = [activities, rewardGoods]
