import type { ClerkEntry, LaterWork, PlannedDate, RoundKey } from '@/common/rounds'
import type { Page, PageRequest } from '@/core/blocks'
import { callApi, mapData, post, erpApi } from '@/core/request'
import { signedInUser } from '@/core/session'

/** The work that is planned here: who does it, and by when. */
export const plannedWork = [
  { staff: 'beginnerClerks', date: 'beginnerDate' },
  { staff: 'refinerClerks', date: 'refinerDate' },
  { staff: 'designerClerks', date: 'designerDate' },
  { staff: 'sendedClerks', date: 'predictSendedTime' },
] as const
export type PlannedStaff = (typeof plannedWork)[number]['staff']

export interface RoundPlan {
  arrangeNum: string
  serviceTypeName: string
  customerName: string
  customerSex: number | string
  customerMobile: string
  orderArrangeControlInfo: LaterWork
}

export const loadPlans = async (rounds: RoundKey[]) =>
  mapData(
    await callApi<{ arrangeControlList: RoundPlan[] | null } | null>(
      erpApi,
      post('arrange/getOrderArrangeInfo', { arrangeControlParamsList: rounds }),
    ),
    (reply) => reply?.arrangeControlList,
  )

export type CommonPlan = Record<PlannedStaff, ClerkEntry[]> & Record<PlannedDate, string>

/** What the plan leaves empty stays as each round has it; an empty list could be taken for "nobody". */
export function planAll(rounds: RoundKey[], plan: CommonPlan) {
  const filled = Object.fromEntries(Object.entries(plan).filter(([, value]) => value.length))
  return callApi(erpApi, post('arrange/updateOrderArrangeControlList', { ...filled, arrangeControlParamsList: rounds }))
}

export type OpenWork = Record<`${'beginner' | 'refiner' | 'designer' | 'sended'}Count`, number> & { clerkName: string }

export const loadOpenWork = async (page: PageRequest) =>
  mapData(
    await callApi<{ total: number; arrangeClerkCountList: OpenWork[] | null } | null>(
      erpApi,
      post('arrange/getOrderArrangeClerkCount', { storeId: signedInUser().storeId, ...page }),
    ),
    (reply): Page<OpenWork> => ({ content: reply?.arrangeClerkCountList ?? [], totalElements: reply?.total ?? 0 }),
  )
