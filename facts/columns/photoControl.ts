import type { ColumnSet } from './columnSet'

const hidden = (columnName: string) => ({ columnName, columnStatus: 0 })

/** The shootings of one round in the photo control: in the studio, and on a home visit. */
export const photoControlColumns: Record<string, ColumnSet> = {
  87: {
    photographerStatus: '拍摄状态',
    scenicName: '景点',
    photographerStartDate: '拍摄预约时间',
    isUseSchedule: '档期是否占用',
    photographer: '摄影师',
    dresser: '化妆师',
    guidance: '引导师',
    studioName: '影棚',
    remark: '备注',
    photoAssistant: '摄影师助理',
    dresserAssistant: '化妆师助理',
    guidanceAssistant: '引导师助理',
    scenicType: '景点类别',
    storeName: '门店',
    selectner: hidden('选片师'),
    inviter: hidden('邀约人'),
    clothNum: hidden('服装套数'),
  },
  88: {
    photographerStatus: '拍摄状态',
    photographerStartDate: '上门预约时间',
    isUseSchedule: '档期是否占用',
    teamName: '上门团队',
    photographer: '摄影师',
    guidance: '引导师',
    selectner: '选片师',
    address: '上门地址',
    remark: '备注',
    storeName: '门店',
    inviter: hidden('邀约人'),
    dresser: hidden('化妆师'),
    photoAssistant: hidden('摄影师助理'),
    scenicName: hidden('景点'),
  },
}
