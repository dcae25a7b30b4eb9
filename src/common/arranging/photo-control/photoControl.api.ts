import type { ClashReply, ClerkEntry, RoundKey, ShootingInfo } from '@/common/rounds'
import { callApi, post, requestErpApi } from '@/core/request'

/** What the dialog says of the order. */
interface OrderSummary {
  orderNum: string
  customerName: string
  relaName: string
  seryName: string
  orderClerks: ClerkEntry[] | null
}

export function loadOrder(orderId: number) {
  const form = new FormData()
  form.append('orderId', String(orderId))
  return callApi<OrderSummary>(requestErpApi, post('sorvane/erpOrder/getErpOrderById', form), { quiet: true })
}

export interface Spot {
  scenicId: number
  scenicName: string
  scenicType: string
}

export const loadSpots = () =>
  callApi<Spot[]>(requestErpApi, post('product/scenic/list', { scenicTypeId: '', scenicName: '' }))

export const checkShooting = (shooting: ShootingInfo) =>
  callApi<ClashReply>(requestErpApi, post('arrange/checkPhotoClerkTime', shooting))
export const saveShooting = (shooting: ShootingInfo) =>
  callApi(requestErpApi, post('arrange/updatePhotoArrange', shooting))
export const deleteShooting = (photoId: number, scenicId: number | '') =>
  callApi(requestErpApi, post('/arrange/deleteScenicPhotoArrange', { photoId, scenicId }))

export interface SentAppointment extends RoundKey {
  id: number | ''
  storeId: number
  type: number
  arrangeStartDate: string
  arrangeEndDate: string
  arrangeClerks: ClerkEntry[]
  isUseSchedule: number | ''
  arrangeStoreId: number | ''
}

export const checkAppointment = (appointment: SentAppointment) =>
  callApi<ClashReply>(requestErpApi, post('arrange/checkLookScheduleClerkTime', appointment))
export const saveAppointment = (appointment: SentAppointment) =>
  callApi(requestErpApi, post('arrange/saveOrderArrangeSub', appointment))

export const savePickup = (
  pickup: RoundKey & { takedClerks: ClerkEntry[]; bookingPickUp: string; takedStoreId: number | '' },
) => callApi(requestErpApi, post('/sorvane/hairpiece/updatePickUp', { ...pickup, operateType: 1 }))
