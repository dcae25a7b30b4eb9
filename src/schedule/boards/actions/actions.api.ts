import { erpApi } from '@/common/apis'
import { bookingKinds, type BookingKind } from '@/common/slots'
import type { Page, PageRequest } from '@/core/blocks'
import { boardCall } from '../board.api'
import { searchTypeOf } from '../boards'
import type { BoardRow, Guest } from '../guest'

export const serviceSteps = { finish: 1, cancel: 2, undo: 3 } as const
export type ServiceStep = keyof typeof serviceSteps

export const changeService = ({ serviceId, orderId }: Guest, step: ServiceStep) =>
  boardCall('updateServiceStatus', { serviceId, orderId, id: serviceId, status: serviceSteps[step] })

/** The remark in a guest's row. An empty text would be dropped on the way, and change nothing: null empties it. */
export function saveRowRemark(kind: BookingKind, guest: Guest, text: string) {
  const remark = text || null
  const { serviceId, orderId, serviceDate } = guest
  if (kind === 'service')
    return boardCall('updateServiceScheduleRemark', { serviceId, scheduleRemark: remark, orderId, serviceDate })
  const { rowId } = bookingKinds[kind]
  const fields = { [rowId]: guest[rowId], [kind === 'pickup' ? 'remark3' : 'remark']: remark }
  return boardCall('updateArrangeRemark', { searchType: searchTypeOf(kind), ...fields })
}

export const disablePlace = (storeId: number, place: BoardRow, forbiddenReason: string) =>
  boardCall('saveScheduleForbidden', {
    storeId,
    type: String(bookingKinds.shooting.scheduleType),
    startTime: place.photographerStartDate,
    endTime: place.photographerEndDate,
    forbiddenReason,
  })
export const restorePlace = (storeId: number, { forbiddenId }: BoardRow) =>
  boardCall('cancelScheduleForbidden', { storeId, id: forbiddenId })

export const savePin = (dayStr: string, content: string) => boardCall('mark/save', { content, dayStr })
export const deletePin = (dayStr: string) => boardCall('mark/delete', { dayStr })

/** A round in the list from which the user picks one to arrange. */
export type ListedRound = Omit<Guest, 'key'>
export const loadArrangements = (query: PageRequest) => boardCall<Page<ListedRound>>('arrangeList', query)

export interface StageRemark {
  content: string
  operateName: string
  operateStep: string
  time: string
}

type RemarkedOrder = Pick<Guest, 'orderId' | 'orderNum' | 'customerId' | 'customerName' | 'customerMobile'>

// "remak", "Reamrk" and "Procuct" are how the service spells them
export const loadStageRemarks = (query: PageRequest & { orderId: number; status: string }) =>
  erpApi.get<Page<StageRemark>>('/sorvane/remak/selectReamrk', { ...query })

export const loadOrderRemarks = (query: PageRequest & { orderId: number }) =>
  erpApi.post<Page<StageRemark>>('/sorvane/erpOrder/getRemarks', query)

export function addStageRemark(order: RemarkedOrder, status: string, content: string) {
  const { orderId, orderNum, customerId, customerName, customerMobile: mobile } = order
  const remark = { orderId, content, status, customerId, customerName, mobile, orderNum }
  return erpApi.post('/sorvane/remak/insertremak', remark)
}

export interface Baby {
  relaName: string
  babyBirthday: string
  /** 1 a boy, 2 a girl. */
  babySex: number | string
}

export interface OrderSummary
  extends
    Partial<ListedRound>,
    Record<'deliveryWay' | 'isSended' | 'senderDate' | 'sender' | 'isTaked' | 'takedDate', string> {
  addPickPrice: number
  babyData: Baby[] | null
}

export interface OrderedProduct {
  productName: string
  productPrice: number
  num: number
  remark: string
}

export const loadOrderSummary = (orderId: number) =>
  erpApi.get<OrderSummary[] | null>(`/sorvane/photograph/getDetail/${orderId}`)
export const loadOrderedProducts = (query: PageRequest & { orderId: number }) =>
  erpApi.get<Page<OrderedProduct>>('/sorvane/photograph/selectProcuct', { ...query })
