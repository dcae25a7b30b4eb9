export { loadSystemTime, type DayLoad } from './dayLoad.api'
export { default as DayLoadField } from './DayLoadField.vue'
export { default as ShootingDayField } from './ShootingDayField.vue'
export { default as MonthGrid } from './MonthGrid.vue'
