import type { ColumnSet } from './columnSet'

const moment = (columnName: string) => ({ columnName, width: 160, isSortable: 1 })
const subject = { categoryName2: '二级科目', categoryName3: '三级科目' }
const rest = {
  payMethod: '支付方式',
  payee: '收款人',
  paymentTime: moment('收款时间'),
  auditStatus: '审核状态',
  imgUrl: { columnName: '图片', width: 190 },
  storeName: { columnName: '录入门店', width: 150 },
  subStoreName: '所属门店',
  remark: { columnName: '备注', width: 160 },
}

const incomeColumns: ColumnSet = {
  serialNumber: { columnName: '单号', width: 130 },
  customerName: '付款人',
  receivables: '应收金额',
  received: '实收金额',
  arrears: '欠款金额',
  refundAmount: '退款金额',
  ...subject,
  ...rest,
  mobile: { columnName: '付款人电话', width: 124 },
  clerkName: '录单人',
}

const expenseColumns: ColumnSet = {
  otherOrderNum: { columnName: '单号', width: 140 },
  customerName: '取款人',
  received: '支出金额',
  ...subject,
  ...rest,
  paymentTime: moment('支出时间'),
}

export const otherIncomeColumns = { 49: incomeColumns, 50: expenseColumns }
