export { default as getSharePopup } from './GetSharePopup.vue'
export type { ShareItem, ShareResult, StoreKind } from './shareKinds'
