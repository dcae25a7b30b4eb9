export { homeFields, homeText, oneHome, regionFields, type ChosenRegion } from './region'
export { default as RegionField } from './RegionField.vue'
export { useRegions } from './useRegions'
