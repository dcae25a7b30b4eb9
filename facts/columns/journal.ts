import type { ColumnSet } from './columnSet'

const sortable = (columnName: string) => ({ columnName, isSortable: 1 })

export const journalColumns: ColumnSet = {
  collectedTime: sortable('收款时间'),
  orderNum: '订单号',
  customerName: '客户姓名',
  customerMobile: '客户电话',
  amountCollected: sortable('金额(实收)'),
  typeAmount: '收入/支出',
  collectedType: '收款类型',
  payMethod: '收款方式',
  payee: '收款人',
  clerkName: '对应门市',
  auditStatus: sortable('审核状态'),
  remark: '备注',
  imgUrl: '图片',
  storeName: '所属门店',
  seryName: '套系名称',
  serviceTypeName: '服务类型',
  businessName: '业务类型',
  categoryName: '一级类别',
  categoryName2: '二级类别',
  categoryName3: '三级类别',
  tradId: '流水号',
}
