import { asTexts, codeTable } from '@/core/blocks'
import * as codes from '@facts/orders'

const named = <const Code extends string | number>(...entries: [Code, string][]) =>
  codeTable(entries.map(([code, text]) => ({ code, text })))

/** Kinds of orders with a shooting. */
export const serviceKinds = codeTable(codes.serviceKinds, {
  child: '儿童',
  wedding: '婚纱',
  pregnancy: '孕妇',
  portrait: '写真',
  homeVisit: '爱婴',
  family: '全家福',
  likeness: '肖像',
  image: '形象',
})
/** The kind of those without one. */
export const serviceOrderKind = codes.serviceKinds.service

export const orderSources = named(['1', 'Sorvane门店'], ['2', 'PC录单'], ['3', 'APP录单'])
export const serviceStates = codeTable(codes.serviceStates, { open: '未服务', done: '已完成', cancelled: '已取消' })
export const yesOrNo = named(['1', '是'], ['0', '否'])

export const stageState = asTexts(codes.stageStates)

/** Whether a stage has come so far. Rows may leave out the status of what nobody has begun. */
export const stageIs = (status: unknown, state: keyof typeof stageState) =>
  String(status || stageState.waiting) === stageState[state]

const statesOf = (work: string) =>
  codeTable([
    { code: stageState.waiting, text: `未${work}`, color: 'danger' },
    { code: stageState.running, text: `${work}中`, color: 'primary' },
    { code: stageState.done, text: `已${work}`, color: 'success' },
  ])

/** By the field of the row. */
export const stageStates = {
  photographerStatus: statesOf('拍摄'),
  beginnerStatus: statesOf('初修'),
  selectStatus: statesOf('选片'),
  refinerStatus: statesOf('精修'),
  designerStatus: statesOf('设计'),
}
export type StageStatusField = keyof typeof stageStates

/** The same in the words of the lists by which the photos are made. */
export const productionStates = {
  ...stageStates,
  beginnerStatus: named([stageState.waiting, '未初修'], [stageState.running, '进行中'], [stageState.done, '已初修']),
}
export const lookStates = codeTable(asTexts(codes.lookStates), {
  waiting: '未看版',
  done: '看版完成',
  toRepair: '待员工补修',
  toLookAt: '待顾客看版',
})
export const mvStates = codeTable(asTexts(codes.stageStates), {
  waiting: '未拍摄',
  running: '制作中',
  done: '已OK',
})

export const birthdayKinds = named([1, '客户生日'], [2, '宝宝生日'])
export const familyDates = codeTable({
  birth: { code: 1, text: '宝宝出生日期' },
  due: { code: 2, text: '预产期' },
  wedding: { code: 3, text: '婚期' },
})
export const months = '一 二 三 四 五 六 七 八 九 十 十一 十二'
  .split(' ')
  .map((name, place) => ({ value: String(place + 1).padStart(2, '0'), label: `${name}月` }))

/** `timeType` */
export const plannedDates = named(
  [1, '开单时间'],
  [2, '拍摄预约时间'],
  [3, '初修计划时间'],
  [4, '选片预约时间'],
  [5, '精修计划时间'],
  [9, '精修看版预约时间'],
  [6, '设计计划时间'],
  [10, '设计看版预约时间'],
  [11, '计划发出时间'],
  [7, '预约取件时间'],
)
export const serviceDates = named([1, '开单时间'], [8, '服务时间'])

/** `timeType2` */
export const doneDates = named(
  [1, '拍摄完成时间'],
  [2, '初修完成时间'],
  [3, '选片完成时间'],
  [4, '精修完成时间'],
  [7, '精修看版完成时间'],
  [5, '设计完成时间'],
  [8, '设计看版完成时间'],
  [9, '实际发出时间'],
  [11, '实际邮寄时间'],
  [6, '实际取件时间'],
)

/** What the fields of a query that hold a stage's dates begin with. */
export const stageDates = {
  photographer: '拍摄预约时间',
  photographerUpload: '拍摄完成时间',
  beginner: '初修计划时间',
  select: '选片预约时间',
  refiner: '精修计划时间',
  designer: '设计计划时间',
} as const
type StageDate = keyof typeof stageDates

/** Each has a range of its own, so they narrow a search together. */
export type StageDateRanges = Record<`${StageDate}${'Start' | 'End'}Time`, string>
export const noStageDates = () =>
  Object.fromEntries(
    Object.keys(stageDates).flatMap((stage) => [
      [`${stage}StartTime`, ''],
      [`${stage}EndTime`, ''],
    ]),
  ) as StageDateRanges

/** `clerkType`, as searches offer it. */
export const staffRoles = named(
  [0, '接单人'],
  [1, '摄影师'],
  [12, '摄影师助理'],
  [2, '化妆师'],
  [13, '化妆师助理'],
  [3, '引导师'],
  [14, '引导师助理'],
  [4, '初修师'],
  [5, '选片师'],
  [6, '精修师'],
  [15, '精修看版师'],
  [7, '设计师'],
  [16, '设计看版师'],
)
export const serviceRoles = named([0, '接单人'], [8, '开发人'], [10, '服务人员'])

/** `clerkType` by the column that names such staff. */
export const columnRoles = {
  clerkName: 0,
  photographer: 1,
  dresser: 2,
  guidance: 3,
  beginner: 4,
  selectner: 5,
  refiner: 6,
  designer: 7,
  takedName: 11,
  photoAssistant: 12,
  dresserAssistant: 13,
  lookRefiner: 15,
  lookDesigner: 16,
  sendedName: 17,
  sendedName2: 17,
}

/** `storeTypeId`: which of an order's stores a search means. */
export const storeRoles = named(
  ['1', '开单门店'],
  ['2', '拍照门店'],
  ['3', '初修门店'],
  ['4', '选片门店'],
  ['5', '精修门店'],
  ['6', '精修看版门店'],
  ['7', '设计门店'],
  ['8', '设计看版门店'],
  ['9', '取件门店'],
)

/** The `needDeal` of work that has no day yet. */
export const withoutDay = 6
/** `needDeal`: when the work of a stage is due. */
export const todos = named([1, '今日'], [0, '逾期'], [2, '明日'], [3, '本周'], [4, '本月'], [withoutDay, '未排期'])
