import { firstStatus, stages, type CustomerRow } from '../../customer'
import type { CustomerQuery } from '../customerList.api'
import { inStoreTabs } from '../useCustomerList'

const { purify, invite, store } = stages.codes

/** The stage that a row tells, by its number or by its state: "邀约中". Where it tells none, 0. */
function toldStage({ customerStatus, secondStatusName }: CustomerRow) {
  const named = stages.options.filter(({ label }) => secondStatusName?.includes(label))
  return Number(customerStatus) || (named.length === 1 ? named[0]!.value : 0)
}

/** That of whoever was the last to look after them, by now perhaps at an earlier one again. */
const lastStage = ({ clerkName, netSalesName, purificationName }: CustomerRow) =>
  (clerkName && store) || (netSalesName && invite) || (purificationName && purify) || 0

/**
 * The stage whose staff these customers can go to, or why they can't go together: whoever is further on would fall back.
 * `shown` is what the list is narrowed to, `first` the stage at which the store's customers begin.
 */
export function stageToHandOver(
  rows: CustomerRow[],
  {
    firstStatusCode,
    allotType,
    customerStatus,
  }: Pick<CustomerQuery, 'firstStatusCode' | 'allotType' | 'customerStatus'>,
  first: number,
): number | string {
  const narrowed = allotType || customerStatus
  if (narrowed) return narrowed
  if (firstStatusCode === firstStatus.order || inStoreTabs.includes(firstStatusCode)) return store
  // whoever waits for the next stage names the same people as one whose employee has left
  const isUnclear = (row: CustomerRow) => !toldStage(row) && lastStage(row) > 0
  if (firstStatusCode === firstStatus.allot && rows.some(isUnclear)) return '请先选择分配类型'
  const found = rows.map((row) => toldStage(row) || lastStage(row) || first)
  const furthest = Math.max(...found)
  return found.every((stage) => stage === furthest)
    ? furthest
    : `所选客资中有的已到${stages.text(furthest)}阶段，请分开分配`
}
