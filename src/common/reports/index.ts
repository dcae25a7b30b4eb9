export { flowCategories, idsByLevel, type FlowCategory } from './categories'
export { default as ChipRow } from './ChipRow.vue'
export { default as FlowCategories } from './FlowCategories.vue'
export { default as GroupStores } from './GroupStores.vue'
export { default as PeriodChips } from './PeriodChips.vue'
export {
  anyTime,
  chipOf,
  chosenDays,
  dayChips,
  daysBack,
  onlyToday,
  quickChips,
  sentDays,
  sentRange,
  type Chips,
  type PeriodChoice,
} from './periods'
export { refreshAudits, startingAudits } from './startingAudits'
export { default as SummaryTiles } from './SummaryTiles.vue'
export { useAnalysis, type Analysis } from './useAnalysis'
