import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import { paths } from './paths'

export const marketingScreens: RouteRecordRaw[] = [
  // Activities and their editors
  {
    name: 'activityList',
    path: paths.activities,
    component: () => import('./activities/ActivityList.vue'),
    meta: { title: '活动列表', isTab: true, keepAlive: true },
  },
  {
    name: 'hupeng',
    path: paths.invitationEditor,
    component: () => import('./editor/kinds/InvitationEditor.vue'),
    meta: { title: '呼朋唤友', isTab: true, keepAlive: true },
  },
  {
    name: 'sidelightsEdit',
    path: paths.filmEditor,
    component: () => import('./editor/kinds/FilmEditor.vue'),
    meta: { title: '花絮抢先看', isTab: true, keepAlive: true },
  },
  {
    name: 'foresightEdit',
    path: paths.previewEditor,
    component: () => import('./editor/kinds/RoundEditor.vue'),
    props: { kind: 'preview' },
    meta: { title: '先睹为快', isTab: true, keepAlive: true },
  },
  {
    name: 'twovolumesEdit',
    path: paths.albumEditor,
    component: () => import('./editor/kinds/RoundEditor.vue'),
    props: { kind: 'album' },
    meta: { title: '一册两本', isTab: true, keepAlive: true },
  },
  {
    name: 'activityEdit',
    path: paths.orderEditor,
    component: () => import('./editor/kinds/OrderEditor.vue'),
    meta: { title: '活动编辑', isTab: true, keepAlive: true },
  },
  {
    name: 'recycle',
    path: paths.recycleBin,
    component: () => import('./activities/RecycleBin.vue'),
    meta: { title: '活动回收站', isTab: true, keepAlive: true },
  },

  {
    name: 'activityTemplates',
    path: paths.templates,
    component: () => import('./templates/ActivityTemplates.vue'),
    meta: { title: '活动模板', isTab: true, keepAlive: true },
  },

  // Sign-ups, rewards and what was bought
  {
    name: 'applyList',
    path: paths.signUps,
    component: () => import('./sign-ups/SignUpPage.vue'),
    meta: { title: '报名表', isTab: true, keepAlive: true },
  },
  {
    name: 'entryForm',
    path: paths.leads,
    component: () => import('./sign-ups/LeadList.vue'),
    meta: { title: '流程插件总报名表', isTab: true, keepAlive: true },
  },
  {
    name: 'exchangeList',
    path: paths.exchangeList,
    component: () => import('./sign-ups/ExchangeList.vue'),
    meta: { title: '兑换列表', isTab: true, keepAlive: true },
  },
  {
    name: 'giftGoods',
    path: paths.gifts,
    component: () => import('./rewards/GiftGoods.vue'),
    meta: { title: '商品管理', isTab: true, keepAlive: true },
  },
  {
    name: 'rewardProducts',
    path: paths.rewardProducts,
    component: () => import('./rewards/RewardProducts.vue'),
    meta: { title: '奖励产品', isTab: true, keepAlive: true },
  },
  {
    name: 'divideMoney',
    path: paths.commissions,
    component: () => import('./red-packets/RedPackets.vue'),
    meta: { title: '分佣详情', isTab: true, keepAlive: true },
  },
  {
    name: 'goodsOrders',
    path: paths.goodsOrders,
    component: () => import('./goods-orders/GoodsOrders.vue'),
    meta: { title: '商品订单', isTab: true, keepAlive: true },
  },
  {
    name: 'storeCoupons',
    path: paths.coupons,
    component: () => import('./coupons/StoreCoupons.vue'),
    meta: { title: '优惠券', isTab: true, keepAlive: true },
  },

  // Cases and figures
  {
    name: 'staffPromotion',
    path: paths.promotion,
    component: () => import('./statistics/StaffPromotion.vue'),
    meta: { title: '员工推广数据', isTab: true, keepAlive: true },
  },
  {
    name: 'storeUsage',
    path: paths.usage,
    component: () => import('./statistics/StoreUsage.vue'),
    meta: { title: '门店使用数据', isTab: true, keepAlive: true },
  },
  {
    name: 'marketingBoard',
    path: paths.board,
    component: () => import('./statistics/MarketingBoard.vue'),
    meta: { title: '营销数据看板', isTab: true, keepAlive: true },
  },
  {
    name: 'bestPractice',
    path: links.bestCases,
    component: () => import('./cases/BestPractice.vue'),
    meta: { title: '营销案例', isTab: true, keepAlive: true },
  },
]
