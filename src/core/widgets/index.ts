export * from './columns'
export * from './columns'
export * from './staff-picker'
export { default as RegionField, type ChosenRegion } from './RegionField.vue'
