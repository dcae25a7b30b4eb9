export { useOrderDetail } from './openOrderDetail'
export { useRephotograph } from './rephotograph/useRephotograph'
