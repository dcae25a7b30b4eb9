import { erpApi } from '@/common/apis'
import type { PickedPerson } from '@/common/staff'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { DictionaryEntry } from '@/core/fields'
import { idFrom } from '@/core/helpers/numbers'
import { listIn } from '@/core/helpers/texts'
import { mapData, type CallResult } from '@/core/request'
import * as codes from '@facts/salary'

export const rewardTypes = codeTable(codes.rewardTypes, {
  reward: { text: '奖励', color: 'success' },
  penalty: { text: '处罚', color: 'danger' },
})
export const executeWays = codeTable(codes.executeWays, {
  cash: '现金结算',
  withSalary: '随工资结算',
})

export interface RewardForm {
  /** The one who is rewarded or fined. */
  employee: PickedPerson[]
  /** The one who carries it out. */
  executor: PickedPerson[]
  type: number
  reason: number | ''
  amount: number | string
  executeWay: number | ''
  executeTime: string
  costBelong: number | ''
  remark: string
  imgUrlList: string[]
}

/** What the service keeps in place of the two people. Pairs of store and person come back as JSON texts. */
interface KeptPeople<Pair> {
  relatedEmployeeId: number | ''
  relatedEmployeeName: string
  relatedEmployeeEchoData: Pair
  /** The employee's department, whose head sees the record. */
  deptId?: number | ''
  executeUserId: number | ''
  executeUserName: string
  executeUserEchoData: Pair
}
export interface StoredReward extends Omit<RewardForm, 'employee' | 'executor' | 'imgUrlList'>, KeptPeople<string> {
  id: number
  imgUrlList: string[] | null
  /** The names of the entries, which may have been deleted since. */
  reasonName?: string
  costBelongName?: string
}
export type Reward = StoredReward & RewardForm

const storeIn = (pair: string) => idFrom(listIn(pair)[0]) || undefined
const withPeople = (row: StoredReward): Reward => ({
  ...row,
  employee: [
    {
      clerkId: idFrom(row.relatedEmployeeId),
      name: row.relatedEmployeeName,
      storeId: storeIn(row.relatedEmployeeEchoData),
      departmentId: idFrom(row.deptId) || undefined,
    },
  ],
  executor: [
    { clerkId: idFrom(row.executeUserId), name: row.executeUserName, storeId: storeIn(row.executeUserEchoData) },
  ],
  imgUrlList: row.imgUrlList ?? [],
})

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

/** Here these are ids and a code. */
const fields = { reason: 'number', costBelong: 'number', executeWay: 'number' } as const
const call = <T = unknown>(path: string, body: object) => erpApi.post<T>(`/evaluate/${path}`, body, { fields })

export const loadRewards = async (query: SentQuery & PageRequest) =>
  mapData(await call<Page<StoredReward> | null>('getRewardPunishmentList', query), (page) => ({
    content: (page?.content ?? []).map(withPeople),
    totalElements: page?.totalElements ?? 0,
  }))
export const exportRewards = (query: SentQuery) => call<string>('exportGetRewardPunishmentList', query)
export function saveReward({ employee: [employee], executor: [executor], ...form }: RewardForm, id?: number) {
  const people: KeptPeople<unknown[]> = {
    relatedEmployeeId: employee?.clerkId ?? '',
    relatedEmployeeName: employee?.name ?? '',
    relatedEmployeeEchoData: [employee?.storeId, employee?.clerkId],
    deptId: employee?.departmentId ?? '',
    executeUserId: executor?.clerkId ?? '',
    executeUserName: executor?.name ?? '',
    executeUserEchoData: [executor?.storeId, executor?.clerkId],
  }
  return call('addRewardPunishment', { ...form, ...people, id })
}
export const deleteReward = ({ id }: Reward) => call('delRewardPunishment', { id })
export const deleteRewards = (rewards: readonly Reward[]) =>
  call('delRewardPunishment', { punishmentIds: rewards.map(({ id }) => id) })

const dict = '/rewardPunishment/dict'
export const loadEntries = async (type: number): Promise<CallResult<DictionaryEntry[]>> =>
  mapData(await erpApi.get<{ id: number; name: string }[]>(`${dict}/list/${type}`), (entries) =>
    (entries ?? []).map(({ id, name }) => ({ id, value: name })),
  )
export const addEntry = (type: number, name: string) => erpApi.post(`${dict}/save`, { type, name: name.trim() })
export const deleteEntry = (id: number | string) => erpApi.get(`${dict}/delete/${id}`)
