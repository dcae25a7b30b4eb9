import { ask, toast } from '@/core/feedback'

/** By how far the customer is with selecting photos. */
const questions: Partial<Record<string, string>> = {
  1: '选片已完成，修改服务类型会重置选片结果，需要重新操作是否确定修改？',
  2: '正在选片中，修改服务类型会重置选片操作，需要重新操作是否确定修改？',
}

/** Another service type undoes what the customer has selected. */
export async function confirmServiceType(selectStatus = '') {
  const question = questions[selectStatus]
  if (!question || (await ask(question, { title: '友情提示' }))) return true
  toast.info('已取消修改')
  return false
}
