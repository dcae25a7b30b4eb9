export { loadGroupStores, useGroupStores } from './useGroupStores'
export { isStoreOfKind, isWeddingStore } from './storeKinds'
export { blankStoreFields, retentionTexts, type StoreFieldValues } from './storeForm'
export { loadOwnStores, useOwnStores, type OwnStore } from './ownStores'
