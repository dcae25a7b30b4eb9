import type { ColumnSet } from './columnSet'

const time = (columnName: string) => ({ columnName, width: 170 })

const orderColumns: ColumnSet = {
  serialNumber: { columnName: '流水号', width: 160 },
  orderNum: { columnName: '订单号', width: 130 },
  orderSource: '订单来源',
  orderTypeName: '订单类型',
  customerName: '客户姓名',
  collectionType: '收款类型',
  payMethod: '支付方式',
  amount: '金额',
  payTime: time('支付时间'),
}

const withdrawalColumns: ColumnSet = {
  storeName: { columnName: '门店', width: 170 },
  cashAmount: '提现金额',
  cashStatus: { columnName: '状态', width: 140 },
  createTime: time('申请时间'),
  clerkName: { columnName: '申请人', width: 90 },
  bankName: { columnName: '提现账户', width: 110 },
  bankCard: { columnName: '账号', width: 130 },
  realName: { columnName: '收款人', width: 90 },
  bankSubbranch: { columnName: '开户行', width: 200 },
  auditTime: time('审核时间'),
}

export const capitalColumns = { 46: orderColumns, 47: withdrawalColumns }
