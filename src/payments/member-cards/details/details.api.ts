import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData, withLists, type CallResult } from '@/core/request'
import { cardMarks } from '@facts/codes'
import type { Amount } from '../../money'

// prettier-ignore
type OrderText =
  | 'orderNum' | 'seryName' | 'photographerDate' | 'photographer' | 'beginnerDate' | 'beginner' | 'selectDate'
  | 'selectner' | 'refinerDate' | 'refiner' | 'designerDate' | 'designer' | 'takedTime' | 'cherkName'

export type HolderOrder = { orderId: number } & Record<OrderText, string> &
  Record<'seryPrice' | 'arrears' | 'addDi' | 'addCe' | 'addprice', Amount>

/** Flags are "0" or not. */
export type OrderedProduct = { num: number } & Record<
  'productName' | 'isSended' | 'sendedTime' | 'isReturned' | 'returnedTime' | 'isDone',
  string
>

export type Visit = { id: number } & Record<
  'createTime' | 'clerkName' | 'customerClass' | 'customerLabel' | 'returnVisit',
  string
>

/** The classes and labels of a holder, or all that the store has. */
export type Marks = Record<keyof typeof cardMarks, { id: number; value: string }[]>

const path = '/sorvane/customer'

export const loadOrders = (query: PageRequest & { customerId: number }) =>
  erpApi.get<Page<HolderOrder>>(`${path}/findBycustomerId`, query)

export const loadProducts = (query: PageRequest & { customerId: number; orderId?: number }) =>
  erpApi.get<Page<OrderedProduct>>(`${path}/selectProduct`, query)

export const loadVisits = (query: PageRequest & { memberId: number }) =>
  erpApi.get<Page<Visit>>('/sorvane/membership/queryAndRet', query)

/** Where there are none, services leave out the lists or the whole record. */
const marksIn = (result: CallResult<Marks | null>) =>
  withLists(
    mapData(result, (marks) => marks ?? ({} as Marks)),
    'class',
    'label',
  )

export const loadMarksOf = async (memberId: number) =>
  marksIn(await erpApi.get<Marks | null>(`${path}/findClassAndLabel`, { customerId: '', memberId }, { quiet: true }))

export const loadAllMarks = async () => marksIn(await erpApi.get<Marks | null>(`${path}/selectClassAndLabel`))

export const addMark = (value: string, type: number) => erpApi.post(`${path}/addClassAndLabel`, { value, type })

export const addVisit = (memberId: number, visit: Record<keyof Marks, number[]> & { text: string }) =>
  erpApi.post(`${path}/insertReturn`, {
    memberId,
    customerClassId: visit.class.join(','),
    customerLabelId: visit.label.join(','),
    returnVisit: visit.text,
  })
