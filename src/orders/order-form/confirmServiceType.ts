import { loadRoundsOf, stageIs } from '@/common/order-lists'
import { ask, toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import type { OrderHead } from '../order/order'

const questions = [
  ['done', '选片已完成，修改服务类型会重置选片结果，需要重新操作是否确定修改？'],
  ['running', '正在选片中，修改服务类型会重置选片操作，需要重新操作是否确定修改？'],
] as const

/** How far the customer is with selecting photos, in every round; undefined where nobody can tell. */
async function selectionsOf(order: OrderHead) {
  const rounds = await loadRoundsOf({ ...order, orderId: idFrom(order.orderId) })
  return rounds.ok ? rounds.data.map(({ selectStatus }) => selectStatus) : undefined
}

/** Another service type undoes what the customer has selected. `linked` is what the link to the order knew of that. */
export async function confirmServiceType(order: OrderHead, isMeant: () => boolean, linked = '') {
  const selections = (await selectionsOf(order)) ?? [linked]
  if (!isMeant()) return false
  const [, question] = questions.find(([state]) => selections.some((one) => stageIs(one, state))) ?? []
  if (!question || (await ask(question, { title: '友情提示' }))) return true
  toast.info('已取消修改')
  return false
}
