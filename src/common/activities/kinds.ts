import { codeTable } from '@/core/blocks'
import * as codes from '@facts/marketing'

export const activityKinds = codeTable(codes.activityKinds, {
  groupBuy: '万人拼团',
  enrolment: '分享报名',
  pictures: '客片欣赏',
  flashSale: '限时秒杀',
  preview: '先睹为快',
  invitation: '呼朋唤友免费版',
  film: '花絮抢先看',
  album: '一册两本',
  support: '点亮助力',
  giftBox: '妈咪宝盒',
  paidInvitation: '呼朋唤友付费版',
})

/** Customers buy or sign up, and have a link of the service's making; the others have a page in its app. */
export const isOrderKind = (kind: number | string) => Number(kind) < activityKinds.codes.preview
