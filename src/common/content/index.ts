export { auditActions, contentAudits } from './auditStates'
export { default as ContentList } from './ContentList.vue'
export { publishAction, publishStates } from './publishing'
export { useContent } from './useContent'
