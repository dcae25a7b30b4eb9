export { default as erpmap } from './ErpMap.vue'
export type { MapStart } from './useMapPoint'
