export { useGroupStores } from './useGroupStores'
