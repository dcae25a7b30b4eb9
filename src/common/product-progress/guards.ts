import { ask, toast } from '@/core/feedback'
import { behindCover } from '@/core/presses'
import { notSent, type CallResult } from '@/core/request'
import { checkOpenMoney } from '../openMoney'
import type { RoundKey } from '../rounds/round'
import { productStates } from './product'
import { loadWaitingProducts } from './progress.api'

/**
 * Asks before a factory gets products that have gone out already: it would make them twice. The service is asked, since a
 * colleague may have sent them after the list was loaded.
 */
export async function maySendOut(detailIds: readonly number[]) {
  const found = await behindCover(() => loadWaitingProducts(detailIds))
  if (!found?.ok) return found?.why === 'refused' && ask('暂时查不到这些产品是否已经发出，是否继续?')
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

/** What is still owed for rounds whose products go to the customer, in the service's words; empty where nothing is. */
export async function moneyOwed(rounds: readonly RoundKey[]): Promise<CallResult<string>> {
  const distinct = new Map(rounds.map((round) => [`${round.orderId}-${round.growNum}`, round]))
  const checks = await Promise.all([...distinct.values()].map((round) => checkOpenMoney(round, 'openPlatform')))
  if (checks.includes(undefined)) return notSent
  const owed = new Set(checks.map((money) => money!.msg).filter((msg) => msg !== '成功'))
  return { ok: true, data: [...owed].join('；'), msg: '' }
}

/**
 * Whether products may go to the customer: not while money is owed, or, with `asks`, only when the user knows that. The
 * customer may have taken them with the manager's consent, and a state is put right afterwards.
 */
export async function mayHandOut(rounds: readonly RoundKey[], { asks = false } = {}) {
  const owed = await behindCover(() => moneyOwed(rounds))
  if (!owed?.ok) return false
  if (!owed.data) return true
  if (asks) return ask(`${owed.data}，是否继续?`)
  toast.error(owed.data)
  return false
}
