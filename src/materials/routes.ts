import type { RouteRecordRaw } from 'vue-router'
import { links } from '@/common/links'
import type { KindName } from './library/materialKinds'
import { articlePath } from './reading/articlePath'

/** Articles, talk scripts and image-texts have the same screens. */
const materialScreen =
  (component: NonNullable<RouteRecordRaw['component']>) =>
  (name: string, kind: KindName, title: string): RouteRecordRaw => ({
    name,
    path: `/${name}`,
    component,
    props: { kind },
    meta: { title, isTab: true, keepAlive: true },
  })
const library = materialScreen(() => import('./library/MaterialLibrary.vue'))
const audit = materialScreen(() => import('./library/MaterialAudit.vue'))

export const materialScreens: RouteRecordRaw[] = [
  // Articles, talks and image-texts, with their labels and audits
  library('articleLibrary', 'article', '文章素材'),
  library('speakingLibrary', 'talk', '话术素材'),
  library('newsLibrary', 'imageText', '图文素材'),
  audit('articleAudit', 'article', '文章审核'),
  audit('speakingAudit', 'talk', '话术审核'),
  audit('newsAudit', 'imageText', '图文审核'),
  {
    name: 'labelManagement',
    path: '/labelManagement',
    component: () => import('./labels/LabelManagement.vue'),
    meta: { title: '标签管理', isTab: true, keepAlive: true },
  },

  // Categories, and what is filed under them
  {
    name: 'contentCategory',
    path: '/contentCategory',
    component: () => import('./categories/ContentCategories.vue'),
    meta: { title: '内容分类', isTab: true, keepAlive: true },
  },
  {
    name: 'poster',
    path: '/poster',
    component: () => import('./posters/PosterList.vue'),
    meta: { title: '海报管理', isTab: true, keepAlive: true },
  },
  {
    name: 'studioVideo',
    path: '/studioVideo',
    component: () => import('./videos/StudioVideos.vue'),
    meta: { title: '视频管理', isTab: true, keepAlive: true },
  },

  // Files, help and reading
  {
    name: 'fodderIntegralRule',
    path: '/fodderIntegralRule',
    component: () => import('./rules/MaterialRules.vue'),
    meta: { title: '素材积分规则', isTab: true, keepAlive: true },
  },
  {
    name: 'fileLibrary',
    path: '/fileLibrary',
    component: () => import('./files/FileLibrary.vue'),
    meta: { title: '文件库', isTab: true, keepAlive: true },
  },
  {
    name: 'supportCenter',
    path: links.helpCentre,
    component: () => import('./help-centre/HelpCentre.vue'),
    meta: { title: '帮助中心', isTab: true, keepAlive: true },
  },
  {
    name: 'helpEntries',
    path: '/helpEntries',
    component: () => import('./help-entries/HelpEntries.vue'),
    meta: { title: '常见问题', isTab: true, keepAlive: true },
  },
  {
    name: 'musicSet',
    path: '/musicSet',
    component: () => import('./music/MusicSet.vue'),
    meta: { title: '音乐管理', isTab: true, keepAlive: true },
  },
  {
    name: 'musicLibrary',
    path: '/market/musicLibrary',
    component: () => import('./music/MusicLibrary.vue'),
    meta: { title: '音乐库', isTab: true, keepAlive: true },
  },
  {
    name: 'industryNews',
    path: '/industryNews',
    component: () => import('./reading/IndustryNews.vue'),
    meta: { title: '行业新闻', isTab: true, keepAlive: true },
  },
  {
    name: 'popularArticles',
    path: '/popularArticles',
    component: () => import('./reading/PopularArticles.vue'),
    meta: { title: '热门文章', isTab: true, keepAlive: true },
  },
  {
    name: 'articlDetile',
    path: articlePath,
    component: () => import('./reading/ArticleDetail.vue'),
    meta: { title: '文章详情', isTab: true, keepAlive: true },
  },

  // What customers see in their app
  {
    name: 'discoverArticle',
    path: '/discoverArticle',
    component: () => import('./customer-app/discover/DiscoverArticles.vue'),
    meta: { title: '发现文章', isTab: true, keepAlive: true },
  },
  {
    name: 'announcement',
    path: '/announcement',
    component: () => import('./customer-app/announcements/AnnouncementList.vue'),
    meta: { title: '公告管理', isTab: true, keepAlive: true },
  },
  {
    name: 'showcaseProduct',
    path: '/showcaseProduct',
    component: () => import('./customer-app/products/AppProducts.vue'),
    meta: { title: '产品展示', isTab: true, keepAlive: true },
  },
  {
    name: 'raidersCategory',
    path: '/raidersCategory',
    component: () => import('./customer-app/strategies/StrategyCategories.vue'),
    meta: { title: '育儿攻略分类', isTab: true, keepAlive: true },
  },
  {
    name: 'raidersArticle',
    path: '/raidersArticle',
    component: () => import('./customer-app/strategies/StrategyList.vue'),
    meta: { title: '育儿攻略', isTab: true, keepAlive: true },
  },
  {
    name: 'customerPost',
    path: '/customerPost',
    component: () => import('./customer-app/posts/CustomerPosts.vue'),
    meta: { title: '客户动态', isTab: true, keepAlive: true },
  },
  {
    name: 'scoreRule',
    path: '/scoreRule',
    component: () => import('./customer-app/points/PointsRules.vue'),
    meta: { title: '客户积分规则', isTab: true, keepAlive: true },
  },
  {
    name: 'memberOrder',
    path: '/memberOrder',
    component: () => import('./customer-app/member-orders/MemberOrders.vue'),
    meta: { title: '会员订单', isTab: true, keepAlive: true },
  },
  {
    name: 'commentMedia',
    path: links.commentMedia,
    component: () => import('./customer-app/comment-media/CommentMedia.vue'),
    meta: { title: '评论图片审核', isTab: true, keepAlive: true },
  },
]
