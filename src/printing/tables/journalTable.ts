const headings = {
  amountCollected: '金额(实收)',
  payMethod: '收款方式',
  typeAmount: '收入/支出',
  collectedTime: '收款时间',
  status: '收款类型',
  seryName: '套系名称',
  orderNum: '订单号',
  customerName: '客户姓名',
  customerMobile: '客户电话',
  clerkName: '对应门市',
  payee: '收款人',
  remark: '备注',
}
type Field = keyof typeof headings
/** Its `status` in words. */
export type JournalRow = Partial<Record<Field, string | number | null>>

export function journalTable(flows: readonly JournalRow[]) {
  const fields = Object.keys(headings) as Field[]
  return {
    title: '财务报表',
    headings: Object.values(headings),
    rows: flows.map((flow) => fields.map((field) => String(flow[field] ?? ''))),
    isWide: true,
  }
}
