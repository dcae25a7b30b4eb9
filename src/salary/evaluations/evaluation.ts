import { codeTable } from '@/core/blocks'

/** When a customer is asked. */
export const evaluationStages = codeTable({
  before: { code: 0, text: '售前评价' },
  shooting: { code: 1, text: '拍摄结束后' },
  selection: { code: 2, text: '选片结束后' },
  look: { code: 3, text: '看版结束后' },
  pickup: { code: 4, text: '取件结束后' },
  orderEnd: { code: 5, text: '订单结束后' },
})
/** Nobody is asked at the end of an order any more. */
export const stageChoices = evaluationStages.options.filter(({ value }) => !evaluationStages.is(value, 'orderEnd'))

export const evaluationTypes = codeTable([
  { code: 1, text: '好评', color: 'success' },
  { code: 2, text: '中评', color: 'warning' },
  { code: 3, text: '差评', color: 'danger' },
])
