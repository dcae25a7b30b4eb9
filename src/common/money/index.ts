export { auditStates, isAudited } from './auditStates'
export type { MoneySums } from './moneySums'
export { default as MoneySummary } from './MoneySummary.vue'
