import type { ColumnSet } from './columnSet'

export const cardColumns: ColumnSet = {
  cardNumber: { columnName: '卡号', width: 100 },
  name: { columnName: '姓名', width: 90 },
  mobile: { columnName: '手机号', width: 124 },
  balance: '余额',
  totalAmount: '充值金额',
  consumpAmount: '消费金额',
  giveAmount: '赠送金额',
  arrears: '欠款',
  received: '实收金额',
  chargeType: '充值类型',
  payMethod: '支付方式',
  clerkName: '开卡人',
  storeName: { columnName: '开卡门店', width: 160 },
  createTime: { columnName: '开卡时间', width: 160 },
  remark: { columnName: '备注', width: 160 },
}
