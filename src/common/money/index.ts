export { auditStates, auditStyle } from './auditStates'
export { collectionKinds, sentKind } from './collectionKinds'
export type { MoneySums } from './moneySums'
export { default as MoneySummary } from './MoneySummary.vue'
