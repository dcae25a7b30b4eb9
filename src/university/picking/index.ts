import { useAnswer } from '@/core/blocks'

export { learnerColumns } from './learnerColumns'
export { blankLearnerQuery, learnerOf, type Learner, type LearnerQuery, type SentLearner } from './learners.api'
export { default as LearnerSearch } from './LearnerSearch.vue'
export { default as PickDialog } from './PickDialog.vue'
export { default as PickedTable } from './PickedTable.vue'

/** `const people = await pickLearners({ chosen: learners })` */
export const useLearnerPicker = () => useAnswer(() => import('./LearnerPicker.vue'))
