export { useGroupStores } from './groupStores'
export { default as ShareWithStores, type StoreShare } from './ShareWithStores.vue'
