import { codeTable } from '@/core/blocks'

/** The kinds of marketing activities. From 10 on, customers earn goods by inviting friends. */
export const activityKinds = codeTable([
  { code: 1, text: '万人拼团' },
  { code: 3, text: '分享报名' },
  { code: 4, text: '客片欣赏' },
  { code: 5, text: '限时秒杀' },
  { code: 10, text: '先睹为快' },
  { code: 11, text: '呼朋唤友免费版' },
  { code: 12, text: '花絮抢先看' },
  { code: 14, text: '一册两本' },
  { code: 15, text: '点亮助力' },
  { code: 16, text: '妈咪宝盒' },
  { code: 21, text: '呼朋唤友付费版' },
])

/** Customers buy or sign up, and have a link of the service's making; the others have a page in its app. */
export const isOrderKind = (kind: number | string) => Number(kind) < 10
