import type { Page } from '../common/page'

export const activityList = '/activityList'
/** To make activities, and to change them. */
export const mayEditActivities = 'activityList_edit'

export const activityPages: Page[] = [
  {
    directory: '营销',
    name: '活动列表',
    url: activityList,
    sort: 10,
    // whoever selects or designs makes previews and albums of the photos
    roles: ['前台', '门市', '网销', '选片师', '设计师'],
    buttons: { edit: '制作与编辑' },
  },
]

/** What is bought and given away. */
export const goodsPages: Page[] = [
  { directory: '营销', name: '商品管理', url: '/giftGoods', sort: 40, roles: ['前台', '门市'] },
  { directory: '营销', name: '奖励产品', url: '/rewardProducts', sort: 41, roles: ['前台', '门市'] },
  { directory: '营销', name: '商品订单', url: '/goodsOrders', sort: 42, roles: ['前台', '门市'] },
  { directory: '营销', name: '营销数据看板', url: '/marketingBoard', sort: 50, roles: ['网销'] },
  { directory: '营销', name: '员工推广数据', url: '/staffPromotion', sort: 51, roles: ['网销'] },
  { directory: '营销', name: '优惠券', url: '/storeCoupons', sort: 43, roles: [] },
]

/** The screens that show the goods for inviting friends, the tiers of an activity among them. */
export const withRewardGoods = [activityList, '/giftGoods', '/rewardProducts']
/** Where they are added and changed. */
export const mayEditGoods = [mayEditActivities, '/giftGoods', '/rewardProducts']
