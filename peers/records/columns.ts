import type { CustomColumn } from '../../src/core/grid/columns.api'
import type { Studio } from './index'

/** The columns of a list as a user wants them. */
export interface ColumnSettings {
  id: number
  clerkId: number
  list: string
  columns: CustomColumn[]
}

/** The shown columns of a list as the older dialog chooses them. */
export interface ColumnChoice {
  id: number
  clerkId: number
  /** Number of the list. */
  status: number
  columns: { columnName: string; columnValue: string }[]
}

/** The number of rows that a staff member chose for a list screen in a store. */
export interface PageSize {
  id: number
  storeId: string
  clerkId: string
  routePath: string
  tableCount: number
}

/** The name of a column, or more. */
type FirstColumn = string | (Partial<CustomColumn> & Pick<CustomColumn, 'columnName'>)
/** The columns of a list by their code, in the order in which everybody first sees them. */
type ColumnSet = Record<string, FirstColumn>

const stageList: ColumnSet = {
  orderNum: { columnName: '订单号', width: 170 },
  customerName: '客户1姓名',
  customerMobile: { columnName: '客户1电话', width: 130 },
  relaName: '宝宝姓名',
  seryName: { columnName: '套系名称', width: 150 },
  orderSource: '订单来源',
  channelName: '客户渠道',
  clerkName: '接单人',
  openOrderTime: { columnName: '开单时间', width: 160, isSortable: 1 },
  orderType: '服务类型',
  orderStatus: '订单状态',
  photographerDate: { columnName: '拍摄时间', width: 160, isSortable: 1 },
  photographerStatus: '拍摄状态',
  photographer: '摄影师',
  dresser: '化妆师',
  guidance: '引导师',
  beginnerDate: { columnName: '初修时间', width: 160, isSortable: 1 },
  beginnerStatus: '初修状态',
  beginner: '初修师',
  selectDate: { columnName: '选片时间', width: 160, isSortable: 1 },
  selectStatus: '选片状态',
  selectner: '选片师',
  refinerDate: { columnName: '精修时间', width: 160, isSortable: 1 },
  refinerStatus: '精修状态',
  refiner: '精修师',
  designerDate: { columnName: '设计时间', width: 160, isSortable: 1 },
  designerStatus: '设计状态',
  designer: '设计师',
  bookingPickUp: { columnName: '预约取件时间', width: 160, isSortable: 1 },
  spouseName: { columnName: '客户2姓名', columnStatus: 0 },
  spouseMobile: { columnName: '客户2电话', columnStatus: 0 },
  birthDay: { columnName: '预产期/出生日期', columnStatus: 0 },
}

/** The spots of a package's shootings, in its editor. */
const shootingSpots: ColumnSet = {
  scenicName: '景点名称',
  originalPhotoNum: '拍照张数',
  ruDi: '入底',
  ruCe: '入册',
  refinedNum: '精修张数',
  pNumber: 'P数',
  styleGroups: '造型组数',
  clothGroups: '服装组数',
  clothNum: '服装套数',
  studioName: { columnName: '拍摄影棚', width: 140 },
  clothRemark: { columnName: '服装使用（备注）', width: 180 },
  remark: { columnName: '备注', width: 180 },
  type: '景点类别',
  level: '拍摄级别',
}

/** By service and `columnType`. Every area brings the columns of its lists. */
const columnSets: Record<string, ColumnSet> = {
  'order-3': stageList,
  'order-4': stageList,
  'order-5': stageList,
  'order-6': stageList,
  'order-7': stageList,
  'order-83': shootingSpots,
}

export function columnsOf({ collection }: Studio, clerkId: number, list: string): CustomColumn[] {
  const settings = collection('columnSettings').where({ clerkId, list })[0]
  if (settings) return settings.columns
  return Object.entries(columnSets[list] ?? {}).map(([columnCode, column], sort) => ({
    columnCode,
    columnStatus: 1,
    isSortable: 0,
    sort,
    ...(typeof column === 'string' ? { columnName: column } : column),
  }))
}

export function keepColumns({ collection }: Studio, clerkId: number, list: string, columns: CustomColumn[]) {
  collection('columnSettings').upsert({ clerkId, list }, { columns: columns.toSorted((a, b) => a.sort - b.sort) })
}
