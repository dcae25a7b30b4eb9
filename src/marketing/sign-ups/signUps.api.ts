import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, marketingExports, openPlatform } from '@/core/request'
import { encoded } from '../encoded'
import { eitherCode } from '../replies'
import { fromActivity, type ActivitySignUpRow, type SignUp } from './signUp'

const path = '/renren-fast/jia/activity/'
/** Success on the marketing paths. */
const okCode = 0

/** What the user may do with the sign-ups of a list. */
export interface Rights {
  auditstatusCheck?: unknown
  auditstatusUpdate?: unknown
  blacklistAdd?: unknown
}

export interface SignUpPage extends Page<SignUp> {
  rights: Rights
}

export interface SignUpQuery {
  searchParams: string
  clerkId: number | ''
  salesStatus: number | ''
  auditStatus: number | ''
  /** Whether the customer has a nickname. */
  isnickName: number | ''
  nickName: string
  customerStyle: number[]
  exchangeStatus: number | ''
  startTime: string
  endTime: string
}

interface ListReply {
  data?: { list?: ActivitySignUpRow[] | null; totalCount?: number } | null
  isPermission?: Rights | null
}

/** Who takes part in an activity by inviting friends. */
export const loadSignUps = async (activityId: string, { customerStyle, ...query }: SignUpQuery & PageRequest) =>
  mapData(
    await openPlatform.post<ListReply>(
      '/renren-fast/activity/signUpList',
      { ...query, customerStyle: customerStyle.join(), activityId },
      { okCode: eitherCode, whole: true },
    ),
    ({ data, isPermission }): SignUpPage => ({
      content: (data?.list ?? []).map(fromActivity),
      totalElements: data?.totalCount ?? 0,
      rights: isPermission ?? {},
    }),
  )

/** Everybody at work in the store. */
export const storeStaff = optionSource(() =>
  openPlatform.get<{ id: number; name: string }[]>(`${path}getStoreClerk`, undefined, { okCode: eitherCode }),
)

/** The sign-ups of an activity as a spreadsheet. */
export const exportSignUps = (activityType: string, query: Record<string, string | number>) =>
  marketingExports.get<Blob>(`/renren-fast/export/order/${encodeURIComponent(activityType)}`, undefined, {
    params: query,
    responseType: 'blob',
  })

export const auditSignUp = (id: number, auditStatus: number) =>
  openPlatform.get(`${path}auditStatus/${id}/${auditStatus}`, undefined, { okCode })

export const redeemSignUp = (id: number, otherInfo: string) =>
  openPlatform.post(`${path}orderUpdate`, { otherInfo, id }, { okCode })

export interface Correction {
  name: string
  phone: string
  auditStatus: number
  /** Moves the sign-up there; empty: it stays. */
  activityId?: number | ''
}

export const correctSignUp = (id: number, correction: Correction) =>
  openPlatform.get(`${path}updateOrderUser`, encoded({ ...correction, id }), { okCode })

export interface FollowUp {
  returnMethodId: number | ''
  returnResultId: number | ''
  content: string
}

export const saveFollowUp = (id: number, followUp: FollowUp) =>
  openPlatform.post(`${path}saveReturn`, { ...followUp, id }, { okCode })

export const wrongCode = '请输入正确的兑换码!'
const refusedCode = 10

export interface Gift {
  name: string
  inviterPersonNum: number
}

/** The gift behind a code, if the customer has one. */
export const previewGift = (id: number, code: string) =>
  openPlatform.get<Gift | null>(`${path}exchangeShow`, encoded({ id, code }), { okCode: eitherCode })

/** Hands a gift over. `id` is the customer's sign-up, or the gift's own on the exchange list. */
export async function exchangeGift(id: number, code: string) {
  const options = { okCode: eitherCode, quiet: true }
  const result = await openPlatform.get(`${path}exchange`, encoded({ id, code }), options)
  if (!result.ok && result.msg) toast.error(Number(result.reply?.code) === refusedCode ? wrongCode : result.msg)
  return result
}
