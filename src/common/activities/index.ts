export { activityKinds, isOrderKind } from './kinds'
export { default as Phone, type PhonePages } from './Phone.vue'
export { useRoundActivity } from './useRoundActivity'
export { loadRoundActivity, type RoundActivityKind } from './roundActivity.api'
