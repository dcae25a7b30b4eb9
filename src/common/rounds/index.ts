import { useAnswer } from '@/core/blocks'

export { default as ClerksField } from './ClerksField.vue'
export { changeLaterWork } from './changeLaterWork'
export * from './finishedWork'
export * from './round'
export * from './rounds.api'
export { loadOpenRound, takeInRound } from './takeInRound'

/** `const showArrangements = useArrangements()`, then `showArrangements({ round: row })`. */
export const useArrangements = () => useAnswer(() => import('./ArrangementsDialog.vue'))
export const useChangeRecords = () => useAnswer(() => import('./ChangeRecords.vue'))
