import { codeTable } from '@/core/blocks'

/** The kinds of marketing activities. From the preview on, customers earn goods by inviting friends. */
export const activityKinds = codeTable({
  groupBuy: { code: 1, text: '万人拼团' },
  enrolment: { code: 3, text: '分享报名' },
  pictures: { code: 4, text: '客片欣赏' },
  flashSale: { code: 5, text: '限时秒杀' },
  preview: { code: 10, text: '先睹为快' },
  invitation: { code: 11, text: '呼朋唤友免费版' },
  film: { code: 12, text: '花絮抢先看' },
  album: { code: 14, text: '一册两本' },
  support: { code: 15, text: '点亮助力' },
  giftBox: { code: 16, text: '妈咪宝盒' },
  paidInvitation: { code: 21, text: '呼朋唤友付费版' },
})

/** Customers buy or sign up, and have a link of the service's making; the others have a page in its app. */
export const isOrderKind = (kind: number | string) => Number(kind) < activityKinds.codes.preview
