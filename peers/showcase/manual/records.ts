/** A page that staff show to customers while they take an order. */
export interface ManualPage {
  id: number
  storeId: number
  /** The store that it was shared from; the own one otherwise. */
  originStoreId: number
  /** 1 brand, 2 shooting styles, 3 the store's rooms, 4 what customers say. */
  className: number
  title: string
  icon: string
  /** 1 shown, 0 hidden. */
  status: number
  content: string
  createTime: string
}

export const blankPage = { className: 0, title: '', icon: '', status: 1, content: '' }

declare module '../../kernel/records' {
  interface RecordKinds {
    manualPages: ManualPage
  }
}
