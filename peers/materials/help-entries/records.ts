/** An answer to a question that stores often ask. It has nothing to do with the entries of the help centre. */
export interface TypedHelpEntry {
  id: number
  /** Of the store dictionary of question types. */
  type: number | ''
  helpTitle: string
  /** Of the store dictionary of products. */
  productType: number | ''
  /** 1 shown, 0 hidden. */
  status: number
  helpContent: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    typedHelpEntries: TypedHelpEntry
  }
}
