import type { ColumnSet } from './columnSet'

/** The spots of an order's rounds, in the billing form. */
const orderSpots: ColumnSet = {
  scenicName: { columnName: '景点名称', width: 120 },
  photographerStartDate: '拍摄预约时间',
  originalPhotoNum: '拍照张数',
  ruDi: '入底',
  ruCe: '入册',
  refinedNum: '精修张数',
  pNumber: 'P数',
  serviceTypeName: { columnName: '服务类型', width: 130 },
  studioName: { columnName: '拍摄影棚', width: 140 },
  shootScheme: { columnName: '拍摄方案', width: 140 },
  isUrgent: '是否加急',
  styleGroups: '造型组数',
  clothGroups: '服装组数',
  clothNum: '服装套数',
  clothRemark: { columnName: '服装使用（备注）', width: 180 },
  remark: { columnName: '备注', width: 180 },
  type: '景点类别',
  level: '拍摄级别',
}
export const billingColumns = { 86: orderSpots }
