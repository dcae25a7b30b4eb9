export { default as AddAttractions } from './AddAttractions.vue'
export type { ListedSpot } from './useSpotList'
