export { canShare } from './canShare'
export { default as ShareContentDialog } from './content/ShareContentDialog.vue'
export type { ShareItem, ShareResult, StoreKind } from './content/shareKinds'
export { default as ShareWithStores, type StoreShare } from './ShareWithStores.vue'
