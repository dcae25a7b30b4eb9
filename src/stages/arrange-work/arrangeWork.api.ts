import { erpApi } from '@/common/apis'
import { stageIs } from '@/common/order-lists'
import {
  clerkNames,
  roundKeyOf,
  type ClerkEntry,
  type LaterWork,
  type PlannedDate,
  type RoundKey,
} from '@/common/rounds'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData, notSent, type CallResult } from '@/core/request'

/** The work that is planned here: who does it, and by when. */
export const plannedWork = [
  { staff: 'beginnerClerks', date: 'beginnerDate', status: 'beginnerStatus' },
  { staff: 'refinerClerks', date: 'refinerDate', status: 'refinerStatus' },
  { staff: 'designerClerks', date: 'designerDate', status: 'designerStatus' },
  { staff: 'sendedClerks', date: 'predictSendedTime', status: undefined },
] as const
type PlannedWork = (typeof plannedWork)[number]
export type PlannedStaff = PlannedWork['staff']

/** A round, and how far its work is as the list knows it. */
export type ListedRound = RoundKey & Partial<Record<NonNullable<PlannedWork['status']>, number | string | null>>
/** Whoever has finished their work is paid for it, and replaced by nobody. */
export const isDone = (round: ListedRound | undefined, { status }: PlannedWork) =>
  status !== undefined && stageIs(round?.[status], 'done')

export interface RoundPlan {
  arrangeNum: string
  serviceTypeName: string
  customerName: string
  customerSex: number | string
  customerMobile: string
  orderArrangeControlInfo: LaterWork
}

export const loadPlans = async (rounds: readonly RoundKey[]) =>
  mapData(
    await erpApi.post<{ arrangeControlList: RoundPlan[] | null } | null>('arrange/getOrderArrangeInfo', {
      arrangeControlParamsList: rounds.map(roundKeyOf),
    }),
    (reply) => reply?.arrangeControlList,
  )

export type CommonPlan = Record<PlannedStaff, ClerkEntry[]> & Record<PlannedDate, string>

export const isEmpty = (plan: CommonPlan) => plannedWork.every(({ staff, date }) => !plan[staff].length && !plan[date])

interface PlanPart {
  rounds: RoundKey[]
  plan: CommonPlan
}

/** What each round is given of a plan: nothing of work that is done. Rounds that get the same stand together. */
export function partsOf(rounds: readonly ListedRound[], plan: CommonPlan) {
  const parts = new Map<string, PlanPart>()
  for (const round of rounds) {
    const own = { ...plan }
    for (const work of plannedWork) if (isDone(round, work)) Object.assign(own, { [work.staff]: [], [work.date]: '' })
    const key = JSON.stringify(own)
    const same = parts.get(key)?.rounds ?? []
    if (!isEmpty(own)) parts.set(key, { rounds: [...same, roundKeyOf(round)], plan: own })
  }
  return [...parts.values()]
}

/**
 * What the plan leaves empty stays as each round has it. The service expects the lists all the same, but for that of the
 * fine retouchers, and the names beside them.
 */
function planPart({ rounds, plan }: PlanPart) {
  const names = plannedWork.map(({ staff }) => [`${staff}Name`, clerkNames(plan[staff])])
  const { refinerClerks, ...others } = plan
  const form = {
    ...others,
    ...(refinerClerks.length && { refinerClerks }),
    lookRefinerClerks: [],
    ...Object.fromEntries(names),
    arrangeControlParamsList: rounds,
  }
  return erpApi.post('arrange/updateOrderArrangeControlList', form)
}

export async function planAll(rounds: readonly ListedRound[], plan: CommonPlan) {
  let result: CallResult<unknown> = notSent
  for (const part of partsOf(rounds, plan)) {
    result = await planPart(part)
    if (!result.ok) break
  }
  return result
}

export type OpenWork = Record<`${'beginner' | 'refiner' | 'designer' | 'sended'}Count`, number> & { clerkName: string }

export const loadOpenWork = async (page: PageRequest) =>
  mapData(
    await erpApi.post<{ total: number; arrangeClerkCountList: OpenWork[] | null } | null>(
      'arrange/getOrderArrangeClerkCount',
      { storeId: signedInUser().storeId, ...page },
    ),
    (reply): Page<OpenWork> => ({ content: reply?.arrangeClerkCountList ?? [], totalElements: reply?.total ?? 0 }),
  )
