export { useGroupStores } from './useGroupStores'
export { isStoreOfKind } from './storeKinds'
