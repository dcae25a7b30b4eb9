export { default as SpotDialog } from './SpotDialog.vue'
export type { ListedSpot } from './useSpotList'
