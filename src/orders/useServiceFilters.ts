import { businessTypes } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import { choicesOf, useList, useOptions } from '@/core/blocks'
import { loadServiceTypes } from './order/order.api'

/** With what the headings of payments filter by the work that was paid. */
export function useServiceFilters() {
  const businesses = useOptions(businessTypes)
  const types = useList(() => loadServiceTypes(signedInUser().storeId))
  const offered = () => types.rows.filter(({ status }) => Number(status) === 1)
  return () =>
    ({
      businessName: { field: 'businessIds', options: choicesOf(businesses.items, 'serviceName', 'serviceType') },
      serviceTypeName: { field: 'serviceTypeIds', options: choicesOf(offered(), 'serviceName', 'serviceId') },
    }) as const
}
