import type { Page } from '../common/page'

export const pages = {
  knowledgeBase: '/knowledgeBase',
  samples: '/sampleLibraryEditor',
  customerPhotos: '/sampleShareList',
  banners: '/bannerManage',
  trainingBanners: '/universityBannerManage',
  manual: '/orderManualManage',
}

const directory: Page['directory'] = '网店'
const upkeep: Page['buttons'] = { save: '新增、编辑', delete: { name: '删除', roles: [] } }

export const contentMenu: Page[] = [
  { directory, name: '客片共享', url: pages.customerPhotos, roles: ['门市', '选片师', '网销'], buttons: upkeep },
  { directory, name: '轮播图', url: pages.banners, roles: ['网销'], buttons: upkeep },
  { directory, name: '接单手册', url: pages.manual, roles: ['门市', '网销'], buttons: upkeep },
  { directory, name: '知识库', url: pages.knowledgeBase, roles: 'everybody' },
  { directory, name: '样片库', url: pages.samples, roles: 'operator' },
  { directory, name: '商学院轮播图', url: pages.trainingBanners, roles: 'operator' },
]
