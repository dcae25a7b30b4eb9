import { codeTable } from '@/core/blocks'
import * as codes from '@facts/money'

// What staff do. Each service numbers it anew, and none of these codes is the role in an order.

/** In shares of money, and in the settings that split it. */
export const sharePosts = codeTable(codes.sharePosts, {
  taker: '主接单人',
  secondTaker: '副接单人',
  photographer: '摄影师',
  photoAssistant: '摄影助理',
  dresser: '化妆师',
  dresserAssistant: '化妆助理',
  guidance: '引导师',
  guidanceAssistant: '引导助理',
  beginner: '初修师',
  selector: '选片师',
  refiner: '精修师',
  lookRefiner: '精修看版师',
  designer: '设计师',
  lookDesigner: '设计看版师',
  service: '服务人员',
  secondPhotographer: '副摄影师',
  secondDresser: '副化妆师',
  secondGuidance: '副引导师',
  secondSelector: '副选片师',
})

/** In what customers say of staff. */
export const ratedPosts = codeTable([
  { code: 1, text: '摄影师' },
  { code: 2, text: '引导师' },
  { code: 3, text: '化妆师' },
  { code: 4, text: '选片师' },
  { code: 5, text: '初修师' },
  { code: 6, text: '设计师' },
  { code: 7, text: '精修师' },
  { code: 8, text: '取件师' },
  { code: 9, text: '摄影师助理' },
  { code: 10, text: '引导师助理' },
  { code: 11, text: '化妆师助理' },
  { code: 12, text: '设计看版师' },
  { code: 13, text: '精修看版师' },
])

/** In the analyses that decisions rest on. */
export const analysedPosts = codeTable({
  photographer: { code: '0', text: '摄影师' },
  dresser: { code: '1', text: '化妆师' },
  guidance: { code: '2', text: '引导师' },
  photoAssistant: { code: '3', text: '摄影助理' },
  dresserAssistant: { code: '4', text: '化妆助理' },
  guidanceAssistant: { code: '5', text: '引导助理' },
  beginner: { code: '6', text: '初修师' },
  selector: { code: '7', text: '选片师' },
  refiner: { code: '8', text: '精修师' },
  lookRefiner: { code: '9', text: '精修看板师' },
  designer: { code: '10', text: '设计师' },
  lookDesigner: { code: '11', text: '设计看板师' },
  sender: { code: '12', text: '发件师' },
  handOver: { code: '13', text: '取件师' },
})
