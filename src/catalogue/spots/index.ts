export { default as addAttractions } from './AddAttractions.vue'
export type { ListedSpot } from './useSpotList'
