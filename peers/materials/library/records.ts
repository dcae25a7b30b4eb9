export const materialTypes = { article: 1, imageText: 4, talk: 5 } as const
/** What staff pass on to customers: an article, a talk script, or pictures with a text. */
export interface Material {
  id: number
  storeId: number
  /** One of `materialTypes`. */
  materialType: number
  /** The title of an article; the whole text of the others. */
  content: string
  summary: string
  coverUrl: string
  thumbnailUrl: string
  /** Of an article, as HTML. */
  description: string
  sourcesDetail: string
  imgUrlList: string[]
  /** Of the store's own labels, or of those of whoever passed it. */
  labelIds: number[]
  /** 1: offered to all stores, who find it once it has passed. */
  isSync: number
  /** One of `contentAudits`. */
  auditStatus: number
  issuedTime: string
  createTime: string
  shareNum: number
  collectNum: number
}

export const blankMaterial = {
  materialType: 0,
  content: '',
  summary: '',
  coverUrl: '',
  thumbnailUrl: '',
  description: '',
  sourcesDetail: '',
  imgUrlList: [] as string[],
  labelIds: [] as number[],
}

declare module '../../kernel/records' {
  interface RecordKinds {
    materials: Material
  }
}
