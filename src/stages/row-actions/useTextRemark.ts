import { erpApi } from '@/common/apis'
import type { OrderRow } from '@/common/order-lists'
import { remarkSteps } from '@/common/remarks'
import { useAnswer } from '@/core/blocks'

// "remak" is how the service spells it
const pathOf = (step: string) =>
  step === remarkSteps.fineRetouch ? '/sorvane/refined/addRemark' : '/sorvane/remak/insertremak'

function addTextRemark(step: string, row: OrderRow, content: string) {
  const { orderId, growNum, orderNum, customerId, customerName, motherMobile: mobile } = row
  const remark = { orderId, growNum, orderNum, customerId, customerName, mobile, content, status: step }
  return erpApi.post(pathOf(step), remark)
}

/** A remark in passing: only a text, without the order's earlier ones. */
export function useTextRemark(step: string) {
  const askNote = useAnswer(() => import('@/core/blocks/NoteDialog.vue'))
  return (row: OrderRow) =>
    askNote({
      title: `快速备注：${row.customerName}`,
      label: '备注',
      missingText: '备注信息不能为空',
      save: (text) => addTextRemark(step, row, text),
    })
}
