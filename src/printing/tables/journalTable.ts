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
type JournalRow = Partial<Record<Field | 'chargeType', string | number | null>>

export interface Journal {
  flows: readonly JournalRow[]
  /** Kinds of collection, by a flow's `status`. */
  kinds: readonly { id: number | string; value: string }[]
}

const recharge = '4'

export function journalTable({ flows, kinds }: Journal) {
  function kindOf({ status, chargeType }: JournalRow) {
    if (String(status) === recharge) return chargeType === '前期充值' ? chargeType : '加挑充值'
    return kinds.find(({ id }) => String(id) === String(status))?.value
  }
  const fields = Object.keys(headings) as Field[]
  return {
    title: '财务报表',
    headings: Object.values(headings),
    rows: flows.map((flow) => fields.map((field) => String((field === 'status' ? kindOf(flow) : flow[field]) ?? ''))),
    isWide: true,
  }
}
