import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import { mapData } from '@/core/request'
import type { Amount } from '../money'
import { shareOrigins, type Earner } from './share'

export interface SplitRates {
  type: number
  status: number
  masterRate: Amount
  slaveRate: Amount
}

/** Whether a store splits this kind of income by its own setting. */
export const isSplit = <Split extends { status: number }>(setting: Split | undefined): setting is Split =>
  setting?.status === 1

interface PostHolder {
  clerkId: number
  clerkName: string
  clerkType: number
  scenicName?: string
  departmentId: number
  rate?: Amount
  /** 1: at work. */
  status: number
}

/** A store's setting with the staff who hold its posts in one order. */
export interface SplitByPosts {
  status: number
  settingItems: { clerkType: number; rate?: Amount; clerks: PostHolder[] }[]
  /** Who leads the selection. */
  selectClerks: { id: number; clerkId: number; clerkName: string }[]
}

type SentSplit = Pick<SplitByPosts, 'status'> & {
  settingItems?: (Omit<SplitByPosts['settingItems'][number], 'clerks'> & { clerks?: PostHolder[] | null })[] | null
  selectClerks?: SplitByPosts['selectClerks'] | null
}

export async function loadSplitRates(type: number, storeId?: number) {
  const result = await erpApi.post<SplitRates[] | null>(
    '/achievement/getAchievementSetting',
    storeId ? { storeId } : undefined,
  )
  return mapData(result, (settings) => settings?.find((setting) => Number(setting.type) === type))
}

/** With a `storeId` by the setting of the store that takes the money, else by that of the user's. */
export async function loadSplitByPosts(query: Partial<RoundKey> & { type: number; storeId?: number }) {
  const path = `/achievement/getAchievementSettingByOrder${query.storeId ? 'New' : ''}`
  const result = await erpApi.post<SentSplit | null>(path, { ...query, type: String(query.type) })
  return mapData(result, (split): SplitByPosts => ({
    status: 0,
    ...split,
    // nobody may hold a post
    settingItems: (split?.settingItems ?? []).map((item) => ({ ...item, clerks: item.clerks ?? [] })),
    selectClerks: split?.selectClerks ?? [],
  }))
}

export type StoredShare = Omit<Earner, 'percentage' | 'result'> & { rate: Amount; achievementAmount?: Amount }

/** As somebody who corrects it finds it: set by hand from then on. */
export const storedEarner = (share: StoredShare): Earner => {
  const { id, clerkId, clerkName, departmentId, clerkType, isMaster, rate, achievementAmount } = share
  return {
    id,
    clerkId,
    clerkName,
    departmentId,
    clerkType,
    isMaster,
    percentage: rate,
    result: achievementAmount,
    achievementType: shareOrigins.byHand,
  }
}

export const loadStoredShares = (flowId: number) =>
  erpApi.post<StoredShare[] | null>('/achievement/getAchievementsByFlowId', { flowId })

export const loadEarners = async (flowId: number) =>
  mapData(await loadStoredShares(flowId), (shares) => (shares ?? []).map(storedEarner))
