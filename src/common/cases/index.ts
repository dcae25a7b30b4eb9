export { default as CaseCard } from './CaseCard.vue'
export { caseClasses, caseKinds, type BestCase } from './cases'
