/** A picture that customers pass on. */
export interface Poster {
  id: number
  storeId: number
  posterName: string
  url: string
  /** 0 not looked at yet, 1 passed, 2 failed. */
  auditStatus: number
  categoryId1: number | ''
  categoryId2: number | ''
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    posters: Poster
  }
}
