import type { ColumnSet } from './columnSet'

export const activityColumns: ColumnSet = {
  shareTitle: { columnName: '活动标题', width: 240 },
  activityType: { columnName: '活动类型', width: 130 },
  activityStatus: { columnName: '活动状态', width: 100 },
  storeVisit: '浏览量',
  byShareNum: '分享量',
  orderPayNum: '报名人数',
  payAmount: '进账金额',
  isData: '计入统计',
  data: '数据详情',
  activityStime: { columnName: '开始时间', width: 160 },
  activityEtime: { columnName: '结束时间', width: 160 },
  clerkName: '创建人',
  createTime: { columnName: '创建时间', width: 160 },
  userPhone: { columnName: '用户手机号', width: 120, columnStatus: 0 },
}
