import type { ColumnSet } from './columnSet'

/** What is paid by the piece, and what a piece is. */
export const workNames = {
  taker: '主接单人（单）',
  secondTaker: '副接单人（单）',
  photographer: '摄影师（场）',
  secondPhotographer: '副摄影师（场）',
  photoAssistant: '摄影助理（场）',
  dresser: '化妆师（场）',
  secondDresser: '副化妆师（场）',
  dresserAssistant: '化妆助理（场）',
  guidance: '引导师（场）',
  secondGuidance: '副引导师（场）',
  guidanceAssistant: '引导助理（场）',
  beginner: '初修师（张）',
  select: '选片师（单）',
  secondSelect: '副选片师（单）',
  refiner: '精修师（张）',
  lookRefiner: '精修看版师（单）',
  designer: '设计师（张）',
  lookDesigner: '设计看版师（单）',
  service: '服务人员（件）',
  sender: '发件师（件）',
  handOver: '取件师（件）',
} as const

/** Work that few studios have isn't shown at first. */
const seldom = ['secondTaker', 'secondPhotographer', 'secondDresser', 'secondGuidance', 'secondSelect']
const countColumns = Object.entries(workNames).map(([kind, columnName]) => [
  kind,
  { columnName, columnStatus: Number(!seldom.includes(kind)) },
])
export const pieceworkColumns: ColumnSet = {
  amount: '计件提成（元）',
  ...(Object.fromEntries(countColumns) as ColumnSet),
}
