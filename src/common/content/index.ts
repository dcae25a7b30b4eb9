export { auditActions, contentAudits } from './auditStates'
export { default as ContentList } from './ContentList.vue'
export { useContent } from './useContent'
