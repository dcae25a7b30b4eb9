import type { ColumnSet } from './columnSet'

const sortable = (columnName: string) => ({ columnName, isSortable: 1 })

export const performanceColumns: ColumnSet = {
  paymentTime: sortable('收款时间'),
  customerName: '客户姓名',
  orderNum: '订单号',
  collectionType: '收款类型',
  received: sortable('收款金额'),
  achievementInfo: '业绩人',
  achievementAmount: sortable('业绩金额'),
  achievementType: '分配方式',
  allocatedAt: sortable('分配时间'),
  auditStatus: sortable('审核状态'),
  payMethod: '收款方式',
  payee: '收款人',
  seryName: '套系名称',
  serviceName: '服务产品',
  growNum: '拍摄次数',
  arrears: '订单欠款',
  channelName: '客户渠道',
  serviceTypeName: '服务类型',
  businessName: '业务类型',
  storeName: '所属门店',
  remark: '备注',
}
