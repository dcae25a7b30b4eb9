import { erpApi } from '@/common/apis'
import { mapData, type CallResult } from '@/core/request'
import {
  loadStoredLines,
  loadStoredShares,
  shareOrigins,
  storedEarner,
  type useShares,
  type EarnerGroup,
  type StoredLine,
} from '@/payments'
import type { PerformanceRow } from './performance.api'

type Group = EarnerGroup<StoredLine>

/** Here a share keeps its origin until it is changed; one without was set by hand. */
const earnersOf = (shares: Parameters<typeof storedEarner>[0][]) =>
  shares.map((share) => ({ ...storedEarner(share), achievementType: share.achievementType ?? shareOrigins.byHand }))

/** Who earns from a flow, or from each of the services that it pays. */
export async function loadShares({ flowId, serviceId, received }: PerformanceRow): Promise<CallResult<Group[]>> {
  if (!serviceId)
    return mapData(await loadStoredShares(flowId), (shares) => [{ amount: received, earners: earnersOf(shares ?? []) }])
  return mapData(await loadStoredLines({ flowId, serviceId }, received), (lines) =>
    lines.map((line) => ({
      name: line.serviceName,
      amount: line.collectionReceived,
      earners: earnersOf(line.achievements),
      line,
    })),
  )
}

export function saveShares(flow: PerformanceRow, shares: ReturnType<typeof useShares<StoredLine>>) {
  const { flowId, storeId, paymentTime, growNum, serviceId } = flow
  const path = '/achievement/updateAchievementsByFlowId'
  if (!serviceId) {
    const { serviceName, serviceReceiptPrice } = flow
    const achievements = shares.sent().map((share) => ({ ...share, serviceName, serviceId, serviceReceiptPrice }))
    // it begins with the number of the round: "2/3"
    const round = /^\d+/.exec(String(growNum))?.[0]
    return erpApi.post(path, { flowId, storeId, paymentTime, achievements, growNum: round })
  }
  const services = shares.groups.map((group) => {
    const { serviceName, serviceId: id, collectionReceived, serviceReceiptPrice } = group.line!
    const ofLine = { serviceName, serviceId: id, collectionReceived, serviceReceiptPrice }
    const achievements = shares.sent(group).map((share) => ({ ...share, ...ofLine }))
    return { ...group.line, paymentTime, achievements }
  })
  return erpApi.post(`${path}/service`, { flowId, tDravelAchievementServiceParamVoList: services })
}
