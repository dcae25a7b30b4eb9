import { erpApi, openPlatform } from '@/common/apis'
import { idsByLevel } from '@/common/reports'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { mapData, post } from '@/core/request'
import { isRefund, type CollectionBody, type Flow, type RefundBody, type RefundEarner, type Subject } from '@/payments'
import { entryKinds, type EntryKind } from './entryKinds'
import { pathOf } from './subjects.api'

const path = '/sorvane/guest/payment'
export type Amount = number | string

/** A row of either list: another income with its money, or an expense, which is a single flow. */
export interface Entry extends Subject {
  id: number
  storeId: number
  storeName?: string
  subStoreId: number | ''
  subStoreName: string
  /** Of an income. */
  serialNumber: string
  /** Of an expense. */
  otherOrderNum?: string
  mobile: string
  /** The payer; of an expense, who took the money. */
  customerId: number | ''
  customerName: string
  userType?: number | string
  clerkId: number
  clerkName: string
  payeeId: number | ''
  payee: string
  receivables?: Amount
  received: Amount
  arrears?: Amount
  refundAmount: Amount
  payMethodId: string
  payMethod: string
  paymentTime: string
  /** 12 of an expense. */
  status?: number
  auditStatus: number
  remark: string | null
  /** Addresses, joined. */
  imgUrl: string | null
}

export const blankQuery = () => ({
  /** Empty for all that the user may enter. */
  storeId: signedInUser().storeId as number | '',
  subStoreId: '' as number | '',
  subStoreName: '',
  beginPaymentTime: '',
  endPaymentTime: '',
  queryText: '',
  subjects: [] as number[][],
  arrearsStatus: '',
  refundStatus: '',
  auditStatus: '',
  payeeIds: [] as number[],
  payMethodIds: [] as string[],
  sort: [] as SortOrder,
})
export type EntryQuery = ReturnType<typeof blankQuery>

function sentQuery({ subjects, ...query }: EntryQuery) {
  const [categoryIds2, categoryIds3] = idsByLevel(subjects)
  return { ...query, categoryIds2, categoryIds3 }
}

type EntryPage = Page<Entry>

/** A page, with what all incomes of the query have brought. */
export async function loadEntries(kind: EntryKind, query: EntryQuery & PageRequest) {
  const result = await erpApi.post<{ pages?: EntryPage; page?: EntryPage; allMoney?: Amount } | null>(
    `${path}/${entryKinds[kind].list}`,
    sentQuery(query),
  )
  const blank: EntryPage = { content: [], totalElements: 0 }
  return mapData(result, (reply) => ({ ...(reply?.pages ?? reply?.page ?? blank), allMoney: reply?.allMoney }))
}

/** The expenses that a store entered last. */
export const loadLatestExpenses = async (storeId: number) =>
  mapData(
    await loadEntries('expense', { ...blankQuery(), storeId, pageNumber: 1, pageSize: 10 }),
    ({ content }) => content,
  )

/** An expense as it is now, whichever store it is in. Undefined: it is gone. */
export async function loadExpense({ id, otherOrderNum, paymentTime }: Entry) {
  const search = async (query: Partial<EntryQuery>) =>
    mapData(
      await loadEntries('expense', { ...blankQuery(), storeId: '', ...query, pageNumber: 1, pageSize: 9999 }),
      ({ content }) => content.find((entry) => entry.id === id),
    )
  const found = otherOrderNum ? await search({ queryText: otherOrderNum }) : undefined
  if (found && (!found.ok || found.data)) return found
  // the service's search may not know numbers
  const day = paymentTime.slice(0, 10)
  return search({ beginPaymentTime: `${day} 00:00:00`, endPaymentTime: `${day} 23:59:59` })
}

export const exportEntries = (kind: EntryKind, query: EntryQuery & PageRequest) =>
  erpApi.post<string>(`${path}/${entryKinds[kind].exports}`, sentQuery(query))

export const removeEntry = (kind: EntryKind, id: number) =>
  erpApi.send(kind === 'income' ? post(`${path}/delOtherOrder/${id}`) : post(`${path}/deleteOtherPayment`, { id }))

interface SubStore {
  id: number
  dictName: string
  /** 1: in use. */
  status: number
}

/** What a store's entries can belong to. */
export async function loadSubStores(storeId: number | '') {
  const result = await openPlatform.post<Page<SubStore> | null>('/crm/dict/page/list', {
    pageSize: 9999,
    pageNumber: 1,
    type: 2,
    storeId,
  })
  return mapData(result, (page) => page?.content ?? [])
}

export interface Payer {
  userType?: number | string
  /** With an `id`, the mobile has a member card. */
  user?: { id?: number | null; customerId?: number | null; mobile?: string } | null
}

export const findPayer = (mobile: string) => erpApi.post<Payer | null>(`${path}/checkMobile`, { mobile })

const asSent = (subject: Subject | undefined | null) => ({ ...subject, subject: subject ? pathOf(subject) : [] })

/**
 * Adds an entry of either kind or a collection of an income, or corrects what has an id. The answer may tell the id of what
 * was added.
 */
export const saveEntry = <Sent extends { id?: number; subject?: Subject | null }>({ subject, ...entry }: Sent) =>
  erpApi.post<number | null | undefined>(`${path}/${entry.id ? 'otherPaymentEdit' : 'otherPayment'}`, {
    ...entry,
    ...asSent(subject),
  })

const subjectOf = ({ categoryId2, categoryName2, categoryId3, categoryName3 }: Subject): Subject => ({
  categoryId2,
  categoryName2,
  categoryId3,
  categoryName3,
})
export const withSubject = <Row extends Subject>(row: Row) => ({ ...row, subject: subjectOf(row) })

/** An income with all its flows. */
export async function loadIncome(otherOrderId: number) {
  const result = await erpApi.post<{ otherOrder: Entry; page?: Page<Flow & Subject> | null }>(
    `${path}/getOtherEnterList`,
    { otherOrderId },
  )
  return mapData(result, ({ otherOrder, page }) => ({
    order: { ...otherOrder, id: otherOrder.id },
    capitalFlows: (page?.content ?? []).map(withSubject),
  }))
}
export type Income = Extract<Awaited<ReturnType<typeof loadIncome>>, { ok: true }>['data']

export const saveCollection = (body: CollectionBody, { order }: Income, userType = order.userType) =>
  saveEntry({
    ...body,
    // the service itself knows the kind of a new one
    ...(!body.id && { collectionTypeId: undefined, collectionType: undefined }),
    orderId: undefined, // of a flow that is corrected: it belongs to no order of a customer
    type: 1,
    otherOrderId: order.id,
    mobile: order.mobile,
    customerId: order.customerId,
    customerName: order.customerName,
    imgUrl: body.imgUrl.replace(/;$/, ''), // stored ones may end with it
    userType,
  })

export const removeCollection = ({ id }: Flow) => erpApi.post(`${path}/deleteOtherPayment`, { id })

/** What of an income can be given back, and what has been, which stands among its flows. */
export async function loadRefunds(otherOrderId: number) {
  const [sums, income] = await Promise.all([
    erpApi.post<{ totalRefundable: Amount; memberRefundAble: Amount; earners?: RefundEarner[] | null }>(
      `${path}/otherRefundInfo`,
      { otherOrderId },
    ),
    loadIncome(otherOrderId),
  ])
  if (!income.ok) return { ...income, reply: undefined }
  return mapData(sums, (known) => ({ ...known, capitalFlows: income.data.capitalFlows.filter(isRefund) }))
}

const refundKind = { collectionTypeId: 19, collectionType: '其他收入退款' }

export const saveRefund = (refund: RefundBody & { memberId?: number }, { id, customerId }: Entry) =>
  erpApi.post(`${path}/otherRefund`, {
    ...refund,
    ...refundKind,
    otherOrderId: id,
    customerId,
    storeName: signedInUser().storeName,
  })
