import { callApi, post, erpApi } from '@/core/request'

export interface MovedService {
  serviceId?: number | ''
  orderId?: number | ''
  customerName?: string
  serviceName?: string
  serviceBeginTime?: string | null
  serviceEndTime?: string | null
}

export const moveService = ({ serviceId, orderId, serviceBeginTime, serviceEndTime }: MovedService) =>
  callApi(
    erpApi,
    post('/sorvane/photoControl/updateServiceTime', { serviceId, orderId, serviceBeginTime, serviceEndTime }),
  )
