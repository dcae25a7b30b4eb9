import type { OrderRow } from '@/common/order-lists'
import { useAnswer } from '@/core/blocks'
import { callApi, post, requestErpApi } from '@/core/request'
import { stages, type Stage } from '../stages'

// "remak" is how the service spells it
const pathOf = (stage: Stage) =>
  stage === stages.exquisiteRepair ? '/sorvane/refined/addRemark' : '/sorvane/remak/insertremak'

function addTextRemark(stage: Stage, row: OrderRow, content: string) {
  const { orderId, growNum, orderNum, customerId, customerName, motherMobile: mobile } = row
  const remark = { orderId, growNum, orderNum, customerId, customerName, mobile, content, status: stage.remarkStep }
  return callApi(requestErpApi, post(pathOf(stage), remark))
}

/** A remark in passing: only a text, without the order's earlier ones. */
export function useTextRemark(stage: Stage) {
  const askNote = useAnswer(() => import('@/core/blocks/NoteDialog.vue'))
  return (row: OrderRow) =>
    askNote({
      title: `快速备注：${row.customerName}`,
      label: '备注',
      missingText: '备注信息不能为空',
      save: (text) => addTextRemark(stage, row, text),
    })
}
