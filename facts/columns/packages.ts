import type { ColumnSet } from './columnSet'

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

export const catalogueColumns = { 83: shootingSpots }
