/*
 * What the customers of all stores find in their app. The operator keeps it. The blanks name the fields of the forms, under
 * which the page saves them.
 */

type Id = number | ''

/** Kinds of entries in the dictionaries that the app's content is filed and labelled by; every store has the same. */
export const appDictTypes = { articleType: 'discoreArticle', aboutLabel: 'ABOUT_LABEL' }
/** The only category whose articles can be popular. */
export const popularTypeId = 2253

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
  /** "0" not yet published, "1" published, "2" taken down. */
  status: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    discoverArticles: DiscoverArticle
  }
}
