import type { Page } from '@/core/blocks'
import { callApi, get, mapData, post, erpApi, openPlatform } from '@/core/request'
import { signedInUser } from '@/core/session'
import type { RefundEarner } from '../refund/refund.api'
import type { CardDocument, CardRecord, CardSums, MemberCard } from './card'

const path = '/sorvane/membership'
export const columnType = 12

export const blankCardQuery = () => ({
  storeGroupIds: [signedInUser().storeId],
  context: '',
  clerkId: [] as number[],
  minPrice: '',
  maxPrice: '',
  minArrears: '',
  maxArrears: '',
  minTotalAmount: '',
  maxTotalAmount: '',
  minBalance: '',
  maxBalance: '',
  minCardTime: '',
  maxCardTime: '',
})

export async function loadCards(query: object) {
  const request = post(`${path}/list`, { ...query, columnType })
  const result = await callApi<{ page: Page<MemberCard>; total?: CardSums } | null>(erpApi, request)
  return mapData(result, (reply) => reply && { ...reply.page, sums: reply.total })
}

/** Without a column type the page comes bare. */
export const loadPlainCards = (query: object) => callApi<Page<MemberCard>>(erpApi, post(`${path}/list`, query))

export const loadAllCards = (query: object) =>
  callApi<MemberCard[]>(erpApi, post(`${path}/newExport`, { ...query, columnType }))

export const deleteCard = (id: number) => callApi(erpApi, { url: `${path}/del/${id}`, method: 'delete' })

/** Some answer with a list of one. */
async function documentFrom(request: ReturnType<typeof get>) {
  const asTexts = ['isBorn', 'babySex', 'isLunar']
  const result = await callApi<CardDocument | CardDocument[]>(erpApi, request, { asTexts })
  return mapData(result, (found): CardDocument => {
    const { member, customer, babyList } = [found].flat()[0]!
    return { member, customer: customer ?? {}, babyList }
  })
}
export const loadCard = (memberId: number) => documentFrom(get(`${path}/selectMember`, { memberId }))
export const loadCardDetail = (id: number) => documentFrom(get(`${path}/detail/${id}`))

export const saveCard = (document: CardDocument) => callApi(erpApi, post(`${path}/update`, document))

export const saveHolder = ({ id, name, mobile, storeId }: Pick<MemberCard, 'id' | 'name' | 'mobile' | 'storeId'>) =>
  callApi(erpApi, post(`${path}/updateMemberInfo`, { id, name, mobile, storeId }))

export const issueCardNumber = () => callApi<{ code: string }>(erpApi, get(`${path}/createNumber`))

export const openCard = (card: object) => callApi(erpApi, post(`${path}/add`, card))

/** Answers with the recharge's flow. */
export const rechargeCard = (charge: object) => callApi<{ id: number }>(erpApi, post(`${path}/recharge`, charge))

export const loadChargeTypes = () =>
  callApi<{ chargeType: string }[]>(erpApi, get(`${path}/getChargeTypes`), { quiet: true })

export const addChargeType = (chargeType: string) => callApi(erpApi, post(`${path}/addChargeType`, { chargeType }))

export const loadRecords = (memberId: number, pageNum = 1, pageSize = 10) =>
  callApi<(Page<CardRecord> & { earners?: RefundEarner[] | null }) | null>(
    erpApi,
    post(`${path}/getRecordList`, { pageNum, pageSize, type: 1, memberId }),
  )

export const deleteDeduction = ({ id }: CardRecord) =>
  callApi(erpApi, post(`${path}/deleteMemberRecord`, { flowId: id }))

export const deleteRecharge = ({ id, customerId }: CardRecord) =>
  callApi(erpApi, post(`${path}/deleteMemberRecharge`, { flowId: id, customerId }))

// "Momey" is how the service spells it
export const refundCard = (refund: object) => callApi(erpApi, post(`${path}/payMomey`, refund))

/** The card is named beside its holder, who may have several. */
export const refundPart = (
  { id: memberId, customerId, name: customerName }: MemberCard,
  refund: { remark: string } & ({ money: string } | { giveAmount: string }),
) =>
  callApi(
    openPlatform,
    post(`order${path}/${'money' in refund ? 'payMomey' : 'payMomey2'}`, {
      memberId,
      customerId,
      customerName,
      ...refund,
    }),
  )
