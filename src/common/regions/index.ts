export { oneRegion, regionFields, regionText, type ChosenRegion } from './region'
export { default as RegionField } from './RegionField.vue'
export { useRegions } from './useRegions'
