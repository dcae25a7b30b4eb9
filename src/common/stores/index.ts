export { loadGroupStores, useGroupStores } from './useGroupStores'
export { businessKinds, isStoreOfKind, isWeddingStore, storeTypes } from './storeTypes'
export { blankStoreFields, retentionTexts, storeFormOf, type SentStore, type StoreFieldValues } from './storeForm'
export { loadOwnStores, useOwnStores, type OwnStore } from './ownStores'
