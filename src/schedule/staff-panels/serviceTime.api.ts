import { callApi, erpApi, mapData, post } from '@/core/request'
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
export const loadService = async ({ serviceId, orderNum, storeId }: MovedService) =>
  mapData(
    await loadGuests({
      searchType: searchTypeOf('service'),
      storeIds: [storeId],
      startDate: '',
      endDate: '',
      queryText: orderNum,
    }),
    (guests): MovedService | undefined => guests?.find((guest) => guest.serviceId === serviceId),
  )

export const moveService = ({ serviceId, orderId, serviceBeginTime, serviceEndTime }: MovedService) =>
  callApi(
    erpApi,
    post('/sorvane/photoControl/updateServiceTime', { serviceId, orderId, serviceBeginTime, serviceEndTime }),
  )
