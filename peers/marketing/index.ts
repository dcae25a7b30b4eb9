import type { Area } from '../common/area'
import { editorEndpoints } from './activities/editors'
import { deleteEndpoint, listEndpoints } from './activities/list'
import { recycleBinEndpoints } from './activities/recycleBin'
import { roundActivityEndpoints } from './activities/rounds'
import { seedActivities } from './activities/seedActivities'
import { activityChoice, boardEndpoints } from './board'
import { bestCases } from './cases'
import { couponEndpoints, couponPackages } from './coupons/endpoints'
import { seedCoupons } from './coupons/records'
import { codeEndpoints } from './customerPage'
import { goodsOrderEndpoints } from './goods-orders/endpoints'
import { seedGoodsOrders } from './goods-orders/records'
import { activityPages, goodsPages, recycleBinPage } from './menu'
import { promotionEndpoints } from './promotion'
import { redPacketEndpoints } from './redPackets'
import { rewardGoods } from './rewards'
import { signUps } from './sign-ups'
import { seedSignUps } from './sign-ups/seedSignUps'

const activities: Area = {
  name: 'activities',
  seeds: { activities: seedActivities, signUps: seedSignUps, goodsOrders: seedGoodsOrders, coupons: seedCoupons },
  menu: [...activityPages, ...goodsPages, recycleBinPage],
  endpoints: {
    marketing: [
      ...listEndpoints,
      ...editorEndpoints,
      ...roundActivityEndpoints,
      ...codeEndpoints,
      ...recycleBinEndpoints,
      ...redPacketEndpoints,
      activityChoice,
    ],
    openPlatform: [
      deleteEndpoint,
      ...boardEndpoints,
      ...promotionEndpoints,
      ...goodsOrderEndpoints,
      ...couponEndpoints,
    ],
    erpApi: [couponPackages],
  },
}

/** Activities that customers take part in on their phones, and what they earn and buy by them. */
export const marketing: Area[] = [activities, signUps, bestCases, rewardGoods]
