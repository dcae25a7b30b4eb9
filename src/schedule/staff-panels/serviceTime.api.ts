import { erpApi } from '@/common/apis'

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

export const moveService = ({ serviceId, orderId, serviceBeginTime, serviceEndTime }: MovedService) =>
  erpApi.post('/sorvane/photoControl/updateServiceTime', { serviceId, orderId, serviceBeginTime, serviceEndTime })
