import { codeTable } from '@/core/blocks'
import * as codes from '@facts/salary'

export const evaluationStages = codeTable(codes.evaluationStages, {
  before: '售前评价',
  shooting: '拍摄结束后',
  selection: '选片结束后',
  look: '看版结束后',
  pickup: '取件结束后',
  order: '订单结束后',
})
/** Nobody is asked at the end of an order any more. */
export const stageChoices = evaluationStages.options.filter(({ value }) => !evaluationStages.is(value, 'order'))

export const evaluationTypes = codeTable(codes.evaluationTypes, {
  good: { text: '好评', color: 'success' },
  medium: { text: '中评', color: 'warning' },
  bad: { text: '差评', color: 'danger' },
})
