import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'

export const customerScreens: RouteRecordRaw[] = [
  {
    name: 'clientResourceManage',
    path: links.customers,
    component: () => import('./customer-list/CustomerList.vue'),
    meta: { title: '客资管理', isTab: true, keepAlive: true },
  },
  {
    name: 'freeChannel',
    path: links.channelFees,
    component: () => import('./channel-fees/ChannelFees.vue'),
    meta: { title: '渠道费用', isTab: true, keepAlive: true },
  },
  {
    name: 'leadTargets',
    path: '/leadTargets',
    component: () => import('./lead-targets/LeadTargets.vue'),
    meta: { title: '客资目标', isTab: true, keepAlive: true },
  },
  {
    name: 'customerSettings',
    path: '/customerSettings',
    component: () => import('./settings/CustomerSettings.vue'),
    meta: { title: '客资设置', isTab: true, keepAlive: true },
  },
  {
    name: 'shotTypeDictionary',
    path: '/shotTypeDictionary',
    component: () => import('./dictionaries/ShotTypeDictionary.vue'),
    meta: { title: '客资类型', isTab: true, keepAlive: true },
  },
  {
    name: 'storeDictionary',
    path: '/storeDictionary',
    component: () => import('./dictionaries/StoreDictionary.vue'),
    meta: { title: '门店字典', isTab: true, keepAlive: true },
  },
  {
    name: 'blacklist',
    path: '/blacklist',
    component: () => import('./blacklist/BlacklistPage.vue'),
    meta: { title: '黑名单', isTab: true, keepAlive: true },
  },
  {
    name: 'siteLeads',
    path: '/siteLeads',
    component: () => import('./site-leads/SiteLeadList.vue'),
    meta: { title: '微官网客资', isTab: true, keepAlive: true },
  },
]
