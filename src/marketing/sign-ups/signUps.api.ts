import { marketingExports, marketing } from '@/common/apis'
import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { encoded } from '../encoded'
import { fromActivity, type ActivitySignUpRow, type SignUp } from './signUp'

const path = '/renren-fast/jia/activity/'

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
    await marketing.post<ListReply>(
      '/renren-fast/activity/signUpList',
      { ...query, customerStyle: customerStyle.join(), activityId },
      { whole: true },
    ),
    ({ data, isPermission }): SignUpPage => ({
      content: (data?.list ?? []).map(fromActivity),
      totalElements: data?.totalCount ?? 0,
      rights: isPermission ?? {},
    }),
  )

/** Everybody at work in the store. */
export const storeStaff = optionSource(() => marketing.get<{ id: number; name: string }[]>(`${path}getStoreClerk`))

/** The sign-ups of an activity as a spreadsheet. */
export const exportSignUps = (activityType: string, query: Record<string, string | number>) =>
  marketingExports.get<Blob>(`/renren-fast/export/order/${encodeURIComponent(activityType)}`, undefined, {
    params: query,
    responseType: 'blob',
  })

export const auditSignUp = (id: number, auditStatus: number) => marketing.get(`${path}auditStatus/${id}/${auditStatus}`)

export const redeemSignUp = (id: number, otherInfo: string) => marketing.post(`${path}orderUpdate`, { otherInfo, id })

export interface Correction {
  name: string
  phone: string
  auditStatus: number
  /** Moves the sign-up there; empty: it stays. */
  activityId?: number | ''
}

export const correctSignUp = (id: number, correction: Correction) =>
  marketing.get(`${path}updateOrderUser`, encoded({ ...correction, id }))

export interface FollowUp {
  returnMethodId: number | ''
  returnResultId: number | ''
  content: string
}

export const saveFollowUp = (id: number, followUp: FollowUp) => marketing.post(`${path}saveReturn`, { ...followUp, id })

export const wrongCode = '请输入正确的兑换码!'
const refusedCode = 10

export interface Gift {
  name: string
  inviterPersonNum: number
}

/** The gift behind a code, if the customer has one. */
export const previewGift = (id: number, code: string) =>
  marketing.get<Gift | null>(`${path}exchangeShow`, encoded({ id, code }), { fields: { inviterPersonNum: 'number' } })

/** Hands a gift over. `id` is the customer's sign-up, or the gift's own on the exchange list. */
export async function exchangeGift(id: number, code: string) {
  const options = { quiet: true }
  const result = await marketing.get(`${path}exchange`, encoded({ id, code }), options)
  if (!result.ok && result.msg) toast.error(Number(result.reply?.code) === refusedCode ? wrongCode : result.msg)
  return result
}
