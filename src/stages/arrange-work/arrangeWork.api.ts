import { erpApi } from '@/common/apis'
import {
  clerkNames,
  keptNow,
  roundKeyOf,
  type ClerkEntry,
  type LaterWork,
  type LaterWorkList,
  type PlannedDate,
  type RoundKey,
  type WorkStates,
} from '@/common/rounds'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, notSent, type CallResult } from '@/core/request'

/** The work that is planned here: who does it, and by when. */
export const plannedWork = [
  { staff: 'beginnerClerks', date: 'beginnerDate' },
  { staff: 'refinerClerks', date: 'refinerDate' },
  { staff: 'designerClerks', date: 'designerDate' },
  { staff: 'sendedClerks', date: 'predictSendedTime' },
] as const
export type PlannedStaff = (typeof plannedWork)[number]['staff']

/** A round, and how far its work is as the list knows it. */
export type ListedRound = RoundKey & WorkStates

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

/** What each round is given of a plan: nothing of work that keeps its staff. Rounds that get the same stand together. */
function partsOf(rounds: readonly RoundKey[], plan: CommonPlan, kept: LaterWorkList[][]) {
  const parts = new Map<string, PlanPart>()
  for (const [place, round] of rounds.entries()) {
    const own = { ...plan }
    for (const { staff, date } of plannedWork)
      if (kept[place]!.includes(staff)) Object.assign(own, { [staff]: [], [date]: '' })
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

/** The lists of each round that keep whoever has finished the work; undefined when nothing is to be saved. */
async function keptIn(rounds: readonly RoundKey[], plan: CommonPlan) {
  const named = plannedWork.map(({ staff }) => staff).filter((list) => plan[list].length && list !== 'sendedClerks')
  if (!named.length) return rounds.map(() => [])
  const plans = await loadPlans(rounds)
  if (!plans.ok) return undefined
  const workOf = (round: RoundKey) =>
    plans.data
      ?.map(({ orderArrangeControlInfo }) => orderArrangeControlInfo)
      .find(({ orderArrangeControl: { orderId, growNum } }) => orderId === round.orderId && growNum === round.growNum)
  return keptNow(
    rounds.map((round) => ({
      round,
      replaced: named.map((list) => ({ list, before: workOf(round)?.[list], named: plan[list] })),
    })),
  )
}

export async function planAll(rounds: readonly RoundKey[], plan: CommonPlan) {
  let result: CallResult<unknown> = notSent
  const kept = await keptIn(rounds, plan)
  const parts = kept && partsOf(rounds, plan, kept)
  if (parts?.length === 0) toast.warning('所选订单的这些工作已完成，不能更换人员')
  for (const part of parts ?? []) {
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
