import { ask, toast } from '@/core/feedback'
import { checkOpenMoney } from '../openMoney'
import type { RoundKey } from '../rounds/round'
import { productStates } from './product'
import { loadWaitingProducts } from './progress.api'

/**
 * Asks before a factory gets products that have gone out already: it would make them twice. The service is asked, since a
 * colleague may have sent them after the list was loaded.
 */
export async function maySendOut(detailIds: readonly number[]) {
  const found = await loadWaitingProducts(detailIds)
  if (!found.ok) return found.why === 'refused' && ask('暂时查不到这些产品是否已经发出，是否继续?')
  const gone = found.data.filter(
    ({ productStatus }) => productStatus !== productStates.text(productStates.codes.waiting),
  )
  // where those of one order are moved, their states stand beside the question
  const isOneOrder = new Set(found.data.map(({ orderId }) => orderId)).size === 1
  const names = gone.map(({ customerName, productName }) => `${customerName}的${productName}`).join('、')
  if (!gone.length || (await ask(`存在已发出订单, 是否继续?${isOneOrder ? '' : `（${names}）`}`))) return true
  toast.info('已取消')
  return false
}

/**
 * Whether nothing is owed any more for the rounds whose products go to the customer; says which ones still owe. With `asks`
 * the user may hand them out all the same.
 */
export async function mayHandOut(rounds: readonly RoundKey[], { asks = false } = {}) {
  const distinct = new Map(rounds.map((round) => [`${round.orderId}-${round.growNum}`, round]))
  const checks = await Promise.all([...distinct.values()].map((round) => checkOpenMoney(round, 'openPlatform')))
  if (checks.includes(undefined)) return false
  const open = [...new Set(checks.map((money) => money!.msg))].filter((msg) => msg !== '成功').join('；')
  if (!open) return true
  if (asks) return ask(`${open}，是否继续取件?`)
  toast.error(open)
  return false
}
