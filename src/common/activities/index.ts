export { activityKinds, isOrderKind } from './kinds'
export { useRoundActivity } from './useRoundActivity'
export { loadRoundActivity, type RoundActivityKind } from './roundActivity.api'
