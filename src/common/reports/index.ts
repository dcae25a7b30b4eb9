export { flowCategories, idsByLevel, type FlowCategory } from './categories'
export { default as ChipRow } from './ChipRow.vue'
export { default as ChipRows } from './ChipRows.vue'
export { default as FlowCategories } from './FlowCategories.vue'
export { default as GroupStores } from './GroupStores.vue'
export { default as PeriodChips } from './PeriodChips.vue'
export {
  anyTime,
  chipOf,
  chosenDays,
  cycleChips,
  cycleNames,
  dayChips,
  daysBack,
  onlyToday,
  quantumChips,
  quickChips,
  sentCycle,
  sentDays,
  sentQuantum,
  sentRange,
  type Chips,
  type PeriodChoice,
} from './periods'
export { default as QuantumChips } from './QuantumChips.vue'
export { refreshAudits, startingAudits } from './startingAudits'
export { default as SummaryTiles } from './SummaryTiles.vue'
