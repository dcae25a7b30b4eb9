import { erpApi } from '@/common/apis'
import { clerkNames, type ClerkEntry, type LaterWork, type PlannedDate, type RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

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
    await erpApi.post<{ arrangeControlList: RoundPlan[] | null } | null>('arrange/getOrderArrangeInfo', {
      arrangeControlParamsList: rounds,
    }),
    (reply) => reply?.arrangeControlList,
  )

export type CommonPlan = Record<PlannedStaff, ClerkEntry[]> & Record<PlannedDate, string>

/**
 * What the plan leaves empty stays as each round has it. The service expects the lists all the same, but for that of the
 * fine retouchers, and the names beside them.
 */
export function planAll(rounds: RoundKey[], plan: CommonPlan) {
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

export type OpenWork = Record<`${'beginner' | 'refiner' | 'designer' | 'sended'}Count`, number> & { clerkName: string }

export const loadOpenWork = async (page: PageRequest) =>
  mapData(
    await erpApi.post<{ total: number; arrangeClerkCountList: OpenWork[] | null } | null>(
      'arrange/getOrderArrangeClerkCount',
      { storeId: signedInUser().storeId, ...page },
    ),
    (reply): Page<OpenWork> => ({ content: reply?.arrangeClerkCountList ?? [], totalElements: reply?.total ?? 0 }),
  )
