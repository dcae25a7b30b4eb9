import { erpApi, openPlatform } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { get, mapData } from '@/core/request'
import { flowStatus } from '@facts/money'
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
  return mapData(await erpApi.post<CardPage | null>(`${path}/list`, { ...query, columnType }), pageFrom)
}

/** Without a column type the page comes bare. */
type CardPage = ({ page: Page<MemberCard> } | Page<MemberCard>) & { total?: CardSums }
const pageFrom = (reply: CardPage | null) => reply && { ...('page' in reply ? reply.page : reply), sums: reply.total }

export const loadPlainCards = async (query: object) =>
  mapData(await erpApi.post<CardPage | null>(`${path}/list`, query), pageFrom)

export const loadAllCards = (query: PageRequest) =>
  erpApi.post<MemberCard[]>(`${path}/newExport`, { ...query, columnType })

export const deleteCard = (id: number) => erpApi.del(`${path}/del/${id}`)

/** Some answer with a list of one, or with the card alone. */
async function documentFrom(request: ReturnType<typeof get>) {
  const fields = { isBorn: 'text', babySex: 'text', isLunar: 'text' } as const
  type Found = Partial<CardDocument> | MemberCard
  const result = await erpApi.send<Found | Found[]>(request, { fields })
  return mapData(result, (found): CardDocument => {
    const document = [found].flat()[0]!
    if ('id' in document) return { member: document, customer: {}, babyList: [] }
    const { member, customer, babyList, ...others } = document
    return { ...others, member: { ...member!, id: member!.id }, customer: customer ?? {}, babyList: babyList ?? [] }
  })
}
export const loadCard = (memberId: number) => documentFrom(get(`${path}/selectMember`, { memberId }))
export const loadCardDetail = (id: number) => documentFrom(get(`${path}/detail/${id}`))

export const saveCard = (document: CardDocument) => erpApi.post(`${path}/update`, document)

export const saveHolder = ({ id, name, mobile, storeId }: Pick<MemberCard, 'id' | 'name' | 'mobile' | 'storeId'>) =>
  erpApi.post(`${path}/updateMemberInfo`, { id, name, mobile, storeId })

export const issueCardNumber = () => erpApi.get<{ code?: string } | null>(`${path}/createNumber`)

export const openCard = (card: object) => erpApi.post(`${path}/add`, card)

/** Answers with the recharge's flow. */
export const rechargeCard = (charge: object) => erpApi.post<{ id: number }>(`${path}/recharge`, charge)

export const loadChargeTypes = () =>
  erpApi.get<{ chargeType: string }[]>(`${path}/getChargeTypes`, undefined, { quiet: true })

export const addChargeType = (chargeType: string) => erpApi.post(`${path}/addChargeType`, { chargeType })

export const loadRecords = (memberId: number, pageNum = 1, pageSize = 9999) =>
  erpApi.post<(Page<CardRecord> & { earners?: RefundEarner[] | null }) | null>(`${path}/getRecordList`, {
    pageNum,
    pageSize,
    type: 1,
    memberId,
  })

/** The recharge that a card was opened with. */
export const loadOpening = async (memberId: number) =>
  mapData(await loadRecords(memberId), (page) =>
    page?.content
      .filter(({ status }) => Number(status) === flowStatus.recharge)
      .toSorted((one, other) => one.id - other.id)
      .at(0),
  )

export const deleteDeduction = ({ id }: CardRecord) => erpApi.post(`${path}/deleteMemberRecord`, { flowId: id })

export const deleteRecharge = ({ id, customerId }: CardRecord) =>
  erpApi.post(`${path}/deleteMemberRecharge`, { flowId: id, customerId })

// "Momey" is how the service spells it
export const refundCard = (refund: object) => erpApi.post(`${path}/payMomey`, refund)

/** The card is named beside its holder, who may have several. */
export const refundPart = (
  { id: memberId, customerId, name: customerName }: MemberCard,
  refund: { remark: string } & ({ money: string } | { giveAmount: string }),
) =>
  openPlatform.post(`order${path}/${'money' in refund ? 'payMomey' : 'payMomey2'}`, {
    memberId,
    customerId,
    customerName,
    ...refund,
  })
