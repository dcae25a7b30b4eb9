import type { ColumnSet } from './columnSet'

export const reworkColumns: ColumnSet = {
  orderNum: { columnName: '订单号', width: 140, isSortable: 1 },
  customerName: { columnName: '客户姓名', width: 90 },
  productName: { columnName: '产品名称', width: 150 },
  reworkTime: { columnName: '返工时间', width: 160, isSortable: 1 },
  categoryName: { columnName: '返工类别', width: 90 },
  reworkRemark: { columnName: '返工原因', width: 190 },
  reworkImg: { columnName: '返工图片', width: 220 },
  dutyType: { columnName: '责任方', width: 80 },
  dutyNames: { columnName: '责任人', width: 140 },
  reworkClerkName: { columnName: '返工人', width: 90 },
  factoryName: { columnName: '厂家', width: 140 },
  productType: '产品类型',
  productNum: { columnName: '数量', width: 70 },
  purchasePrice: { columnName: '进价', isSortable: 1 },
  productPrice: { columnName: '售价', isSortable: 1 },
  customerMobile: { columnName: '客户电话', width: 124 },
  seryName: { columnName: '套系名称', width: 150 },
  arrears: { columnName: '欠款', isSortable: 1 },
}
