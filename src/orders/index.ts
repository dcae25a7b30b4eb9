export { useOrderDetail } from './openOrderDetail'
export { useRephotograph } from './rephotograph/useRephotograph'
export { loadPackageTree, loadServiceTypes } from './order/order.api'
