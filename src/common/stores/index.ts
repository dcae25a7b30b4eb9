export { loadGroupStores, otherGroupStore, useGroupStores, type GroupStore } from './groupStores'
export { useStoreName } from './useStoreName'
export { businessKinds, isStoreOfKind, isWeddingStore, storeTypes } from './storeTypes'
export {
  blankStoreFields,
  retentionTexts,
  sentStore,
  storeFormOf,
  storeWords,
  type SentStore,
  type StoreFieldValues,
} from './storeForm'
export { loadOwnStores, useOwnStores, type OwnStore } from './ownStores'
