import { ownUsagePage } from '../common/callers'
import type { Page } from '../common/page'

export const activityList = '/activityList'
/** To make activities, and to change them. */
export const activityEditors = 'activityList_edit'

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

/** Gifts that customers have earned are handed over here, and in the list of an activity's sign-ups. */
export const exchangeList = '/exchangeList'
/** To say whether a sign-up counts, and to take back that it doesn't. */
export const signUpAuditors = 'applyList_check'
export const auditCorrectors = 'applyList_update'
/** To bring activities back from the recycle bin, and to delete them for good. */
export const recycleBinKeepers = 'entry_form'

export const signUpPages: Page[] = [
  {
    directory: '营销',
    name: '报名表',
    key: 'applyList',
    roles: ['前台', '门市', '网销'],
    buttons: { check: '审核', update: { name: '修改无效报名', roles: [] } },
  },
  { directory: '营销', name: '兑换列表', url: exchangeList, sort: 44, roles: ['前台', '门市', '网销'] },
]

export const recycleBinPage: Page = {
  directory: '营销',
  name: '活动回收站',
  key: 'entry',
  // whoever deletes one can take that back
  roles: ['前台', '门市', '网销', '选片师', '设计师'],
  buttons: { form: '恢复与删除' },
}

/** What is bought and given away. */
export const goodsPages: Page[] = [
  { directory: '营销', name: '商品管理', url: '/giftGoods', sort: 40, roles: ['前台', '门市'] },
  { directory: '营销', name: '奖励产品', url: '/rewardProducts', sort: 41, roles: ['前台', '门市'] },
  { directory: '营销', name: '商品订单', url: '/goodsOrders', sort: 42, roles: ['前台', '门市'] },
  { directory: '营销', name: '营销数据看板', url: '/marketingBoard', sort: 50, roles: ['网销'] },
  { directory: '营销', name: '员工推广数据', url: '/staffPromotion', sort: 51, roles: ['网销'] },
  { directory: '营销', name: '门店使用数据', url: ownUsagePage, sort: 52, roles: [] },
  { directory: '营销', name: '优惠券', url: '/storeCoupons', sort: 43, roles: [] },
]

/** The screens that show the goods for inviting friends, the tiers of an activity among them. */
export const rewardGoodsPages = [activityList, exchangeList, '/giftGoods', '/rewardProducts']
/** Where they are added and changed. */
export const goodsEditors = [activityEditors, '/giftGoods', '/rewardProducts']
