export { useOrderDetail } from './openOrderDetail'
export { useRephotograph } from './rephotograph/useRephotograph'
export { loadServiceTypes } from './order/order.api'
export { useServiceFilters } from './useServiceFilters'
