export { useGroupStores } from './useGroupStores'
export { default as ShareWithStores, type StoreShare } from './ShareWithStores.vue'
