import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { callApi, get, mapData, post, requestErpApi, type CallResult } from '@/core/request'

export const rewardTypes = codeTable([
  { code: 1, text: '奖励', color: 'success' },
  { code: 2, text: '处罚', color: 'danger' },
])
export const executeWays = codeTable([
  { code: 0, text: '现金结算' },
  { code: 1, text: '随工资结算' },
])

/** Store and person. */
type Pair = [storeId: number, clerkId: number]

export interface RewardForm {
  relatedEmployeeId: number | ''
  relatedEmployeeEchoData: Pair | []
  relatedEmployeeName: string
  /** The employee's department, whose head sees the record; empty for one found by name. */
  deptId: number | ''
  type: number
  reason: number | ''
  amount: number | string
  executeWay: number | ''
  executeTime: string
  executeUserId: number | ''
  executeUserEchoData: Pair | []
  executeUserName: string
  costBelong: number | ''
  remark: string
  imgUrlList: string[]
}

/** As the service lists it: pairs are JSON texts, and entries that were deleted keep their names. */
export interface Reward extends Omit<RewardForm, 'relatedEmployeeEchoData' | 'executeUserEchoData' | 'imgUrlList'> {
  id: number
  relatedEmployeeEchoData: string
  executeUserEchoData: string
  imgUrlList: string[] | null
  reasonName?: string
  costBelongName?: string
}

export interface RewardQuery {
  type: number | ''
  reasons: number[]
  costBelong: number | ''
  startDate: string
  endDate: string
  clerkIds: number[]
  executeWays: number[]
}
type SentQuery = Omit<RewardQuery, 'costBelong'> & { costBelongs: number[]; deptIds: number[] }

const call = <T = unknown>(path: string, body: object) => callApi<T>(requestErpApi, post(`/evaluate/${path}`, body))

export const loadRewards = (query: SentQuery & PageRequest) => call<Page<Reward>>('getRewardPunishmentList', query)
export const exportRewards = (query: SentQuery) => call<string>('exportGetRewardPunishmentList', query)
export const saveReward = (form: RewardForm, id?: number) => call('addRewardPunishment', { ...form, id })
export const deleteReward = ({ id }: Reward) => call('delRewardPunishment', { id })
export const deleteRewards = (rewards: readonly Reward[]) =>
  call('delRewardPunishment', { punishmentIds: rewards.map(({ id }) => id) })

const dict = '/rewardPunishment/dict'
export const loadEntries = async (type: number): Promise<CallResult<DictionaryEntry[]>> =>
  mapData(await callApi<{ id: number; name: string }[]>(requestErpApi, get(`${dict}/list/${type}`)), (entries) =>
    (entries ?? []).map(({ id, name }) => ({ id, value: name })),
  )
export const addEntry = (type: number, name: string) =>
  callApi(requestErpApi, post(`${dict}/save`, { type, name: name.trim() }))
export const deleteEntry = (id: number | string) => callApi(requestErpApi, get(`${dict}/delete/${id}`))
