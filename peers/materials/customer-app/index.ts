import type { Area } from '../../common/area'
import { announcementEndpoints, announcementPage, seedAnnouncements } from './announcements'
import { discoverEndpoints, discoverPage, seedDiscover } from './discover'
import { postEndpoints, postPage, seedPosts } from './posts'
import { productEndpoints, productPage, seedProducts } from './products'
import { rulePage, scoreRuleEndpoints, seedScoreRules } from './scoreRules'
import { categoryPage, seedStrategies, strategyEndpoints, strategyPage } from './strategies'

const directory = '素材'

/** One app for the customers of all stores: the operator writes what it shows. */
export const customerApp: Area = {
  name: 'customerApp',
  seeds: {
    discover: seedDiscover,
    announcements: seedAnnouncements,
    products: seedProducts,
    strategies: seedStrategies,
    posts: seedPosts,
    scoreRules: seedScoreRules,
  },
  menu: [
    { directory, name: '发现文章', url: discoverPage, roles: 'operator' },
    { directory, name: '公告管理', url: announcementPage, roles: 'operator' },
    { directory, name: '产品展示', url: productPage, roles: 'operator' },
    { directory, name: '育儿攻略分类', url: categoryPage, roles: 'operator' },
    { directory, name: '育儿攻略', url: strategyPage, roles: [] },
    { directory, name: '客户动态', url: postPage, roles: [] },
    { directory, name: '客户积分规则', url: rulePage, roles: [] },
  ],
  endpoints: {
    openPlatform: [
      ...discoverEndpoints,
      ...announcementEndpoints,
      ...productEndpoints,
      ...strategyEndpoints,
      ...postEndpoints,
      ...scoreRuleEndpoints,
    ],
  },
}
