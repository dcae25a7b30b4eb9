import { codeTable } from '@/core/blocks'

/** A marketing activity that went well, as the operator's content team shows it to all stores. */
export interface BestCase {
  id: number
  thumbnailUrl: string
  qrCodeUrl: string
  /** One of `caseClasses`. */
  caseType: number
  /** One of `caseKinds`. */
  caseCategory: number
  /** ",3,7," */
  labelIds: string
  storeName: string
  browserNum: number
  shareNum: number
  enrollNum: number
  isShow: number
  updateTime: string
}

/** Whom a case is for: a marketing activity, or a plan of the knowledge base. */
export const caseClasses = codeTable([
  { code: 0, text: '儿童' },
  { code: 1, text: '婚纱' },
  { code: 2, text: '其他' },
])
/** Of the cases alone: activities have other codes. */
export const caseKinds = codeTable([
  { code: 1, text: '呼朋唤友' },
  { code: 2, text: '花絮抢先看' },
  { code: 3, text: '先睹为快' },
  { code: 4, text: '一册两本' },
])
