import { erpApi, openPlatform } from '@/common/apis'
import { closeCheckMask, openCheckMask } from './checkMask'

/** What the image server tells of itself; sizes are in GB. */
export interface ServerStatus {
  totalSpace: number
  usedSpace: number
  freeSpace: number
  threadNum: number
  totalMemory: number
  freeMemory: number
  osName: string
  osVersion: string
  ip: string
  /** 0 when there is no new server program. */
  needUpgrade: number
  /** 1 when the store may install it by itself. */
  upgradeStatus: number
  isForce: number
  serverUpgradePlan?: { id: number; planUpgradeTime: string } | null
  storeId: number
  serverId: number
  /** The form of its exports: 0 photos, 1 folders. */
  exportFolder: number
}

/** Whoever gives up a check for the next one keeps the mask. */
export async function checkServer(address: string, signal?: AbortSignal) {
  openCheckMask()
  const result = await openPlatform.get<ServerStatus>(address, undefined, {
    fields: { serverId: 'number' },
    signal,
    quiet: true,
    timeout: 60_000,
  })
  if (!signal?.aborted) closeCheckMask()
  return result
}

export const startUpgrade = (address: string) => openPlatform.post(address, {})

export const planUpgrade = (plan: { storeId: number; planUpgradeTime: string; id?: number }) =>
  erpApi.post('/imgServer/delayUpgrade', plan)

export const loadUpgradeState = ({ storeId, serverId }: ServerStatus) =>
  erpApi.post<Pick<ServerStatus, 'needUpgrade'>>('/imgServer/checkUpgradeStatus', { storeId, id: serverId })
