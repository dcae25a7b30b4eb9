/** What templates are filed under; `parentId` is 0 on the first of the two levels. */
export interface SchemeTypeRecord {
  id: number
  storeId: number
  parentId: number
  typeName: string
  /** 1 in use. */
  status: number
  createName: string
  createTime: string
}

export const blankTemplate = {
  templateName: '',
  /** Of the second level. */
  templateTypeId: '' as number | '',
  serviceType: '' as number | '',
  /** The blocks as JSON text. */
  content: '[]',
  status: 1,
}

/** A sheet by which shootings are planned. */
type SchemeTemplateRecord = typeof blankTemplate & {
  id: number
  storeId: number
  createName: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    schemeTypes: SchemeTypeRecord
    schemeTemplates: SchemeTemplateRecord
  }
}
