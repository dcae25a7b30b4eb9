import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { bookingKinds } from '@/common/slots'
import { mapData } from '@/core/request'
import { loadGuests } from '../boards/board.api'
import { searchTypeOf } from '../boards/boards'

export interface MovedService {
  serviceId?: number | ''
  orderId?: number | ''
  orderNum?: string
  storeId?: number
  customerName?: string
  serviceName?: string
  serviceBeginTime?: string | null
  serviceEndTime?: string | null
}

/** The service as it is now, on whatever day. */
export async function loadService({ serviceId, orderNum, storeId }: MovedService) {
  const ownId = signedInUser().storeId
  return mapData(
    await loadGuests({
      searchType: searchTypeOf('service'),
      columnType: bookingKinds.service.columnType,
      storeTypeId: String(bookingKinds.service.storeTypeId),
      storeIds: [storeId ?? ownId],
      storeGroupIds: [ownId],
      storeId: ownId,
      startDate: '',
      endDate: '',
      queryText: orderNum,
    }),
    (guests): MovedService | undefined => guests?.find((guest) => guest.serviceId === serviceId),
  )
}

export const moveService = ({ serviceId, orderId, serviceBeginTime, serviceEndTime }: MovedService) =>
  erpApi.post('/sorvane/photoControl/updateServiceTime', { serviceId, orderId, serviceBeginTime, serviceEndTime })
