/*
 * What the customers of all stores find in their app. The operator keeps it. The blanks name the fields of the forms, under
 * which the page saves them.
 */

type Id = number | ''

/** Kinds of entries in the dictionaries that the app's content is filed and labelled by; every store has the same. */
export const appDictTypes = { articleType: 'discoreArticle', aboutLabel: 'ABOUT_LABEL' }
/** The category whose parts are those of the offline courses. */
export const offlineTypeId = 2254

export const blankArticle = {
  /** A category, and what it is divided into. */
  articleTypeId: '' as Id,
  subTypeId: '' as Id,
  labelIdList: [] as number[],
  articleTitle: '',
  coverUrl: '',
  articleIntroduction: '',
  isBanner: 0,
  isHot: 0,
  isScroll: 0,
  articleDetail: '',
}

/** To read in the app, and in the reading lists of the staff. */
export interface DiscoverArticle extends Readonly<typeof blankArticle> {
  id: number
  createTime: string
  /** Empty until it was published. */
  publishTime: string
  readingVolume: number
  /** One of `publishStates`. */
  status: string
}

/** Of summaries, introductions and announcements, in characters. */
const longestSummary = 500
export const isTooLong = (summary: string) => summary.length > longestSummary
export const tooLongText = `最多可以输入${longestSummary}个字符`

export const blankAnnouncement = { title: '', summary: '' }

export interface Announcement extends Readonly<typeof blankAnnouncement> {
  id: number
  createTime: string
  /** 0 published, 1 taken back. */
  status: number
}

export const blankProduct = {
  productName: '',
  productTitle: '',
  hadUrl: '',
  productIntroduction: '',
  productInfo: '',
  price: '',
}

/** A product as the app presents it; no store sells by it. */
export interface ProductArticle extends Readonly<typeof blankProduct> {
  id: number
  createDate: string
  /** 0 published, 1 taken down. */
  status: number
}

export const strategyStages: Record<number, string> = { 1: '备孕阶段', 2: '待产阶段', 3: '育儿阶段' }
/** Of categories: the first level hangs below its stage, so no category may have the number of one. */
export const firstCategoryId = 100

export const blankCategory = { categoryName: '', parentId: 0, sort: 0, picUrl: '' }

/** Under what the strategies of a stage are filed, on two levels. */
export interface StrategyCategory extends Readonly<typeof blankCategory> {
  id: number
}

export const blankStrategy = {
  titleName: '',
  /** The stage, and the categories on the way to the article. */
  categoryId: 1,
  categoryId1: '' as Id,
  categoryId2: '' as Id,
  picUrl: '',
  content: '',
}

/** What parents read while they wait for a child or raise it. */
export interface Strategy extends Readonly<typeof blankStrategy> {
  id: number
  createTime: string
  studyNum: number
  favors: number
}

/** Something that a customer shows to the others. */
export interface CustomerPost {
  id: number
  /** Posts and reports are numbered apart. */
  contentId: number
  customerId: number
  nickname: string
  /** 1 a post, 4 a growth report. */
  contentType: number
  contentDesc: string
  pictureNum: number
  /** 1 shown, 2 blocked. */
  status: number
  createtime: string
}

export const blankRule = { detail: '', grade: 0, count: 0, cycle: 0 }

/** For what customers get points, or give them. */
export interface ScoreRule extends Readonly<typeof blankRule> {
  id: number
  scoreType: number
  updateTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    discoverArticles: DiscoverArticle
    announcements: Announcement
    productArticles: ProductArticle
    strategyCategories: StrategyCategory
    strategyArticles: Strategy
    customerPosts: CustomerPost
    scoreRules: ScoreRule
  }
}
