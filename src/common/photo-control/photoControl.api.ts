import { erpApi } from '@/common/apis'
import type { ClashReply, ClerkEntry, RoundKey, CrewedSpot } from '@/common/rounds'
import { mapData } from '@/core/request'

/** What the dialog says of the order. */
interface OrderSummary extends Partial<Record<'orderNum' | 'customerName' | 'relaName' | 'seryName', string>> {
  orderClerks: ClerkEntry[] | null
}

export function loadOrder(orderId: number) {
  const form = new FormData()
  form.append('orderId', String(orderId))
  return erpApi.anyCode.post<OrderSummary>('sorvane/erpOrder/getErpOrderById', form, { quiet: true })
}

/** A place that the store offers for spots. */
interface OfferedPlace {
  scenicId: number
  scenicName: string
  scenicType: string
}

export const loadSpots = () => erpApi.post<OfferedPlace[]>('product/scenic/list', { scenicTypeId: '', scenicName: '' })

/** Here any `type` but 1 is a clash; for appointments only 0 is. */
export const checkSpot = async (spot: CrewedSpot) =>
  mapData(
    await erpApi.post<ClashReply | null>('arrange/checkPhotoClerkTime', spot),
    (found) => found && { ...found, type: Number(found.type) === 1 ? 1 : 0 },
  )
export const saveSpot = (spot: CrewedSpot) => erpApi.post('arrange/updatePhotoArrange', spot)
export const deleteSpot = (photoId: number, scenicId: number | '') =>
  erpApi.post('/arrange/deleteScenicPhotoArrange', { photoId, scenicId })

interface SentAppointment extends RoundKey {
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
  erpApi.post<ClashReply | null>('arrange/checkLookScheduleClerkTime', appointment)
export const saveAppointment = (appointment: SentAppointment) => erpApi.post('arrange/saveOrderArrangeSub', appointment)

export const savePickup = (
  pickup: RoundKey & { takedClerks: ClerkEntry[]; bookingPickUp: string; takedStoreId: number | '' },
) => erpApi.post('/sorvane/hairpiece/updatePickUp', { ...pickup, operateType: 1 })
