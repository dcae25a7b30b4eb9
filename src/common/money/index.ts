export { audit, auditStates, auditStyle } from './auditStates'
export { collectionKinds, sentKind } from './collectionKinds'
