import { links } from '@/common/links'

/** The area's screens that lead to each other; a button to one is offered where `hasScreen` finds it. */
export const paths = {
  activities: '/activityList',
  templates: '/activityTemplates',
  recycleBin: '/recycle',
  orderEditor: '/activityEdit',
  invitationEditor: '/hupeng',
  filmEditor: '/sidelightsEdit',
  previewEditor: links.previewEditor,
  albumEditor: links.albumEditor,
  signUps: '/applyList',
  leads: '/entryForm',
  commissions: '/divideMoney',
  exchangeList: '/exchangeList',
  gifts: '/giftGoods',
  rewardProducts: '/rewardProducts',
  goodsOrders: '/goodsOrders',
  coupons: '/storeCoupons',
  board: '/marketingBoard',
  promotion: '/staffPromotion',
  usage: '/storeUsage',
} as const
