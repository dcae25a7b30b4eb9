export { default as getSharePopup, type ShareResult } from './GetSharePopup.vue'
export type { ShareItem, StoreKind } from './shareKinds'
