export { courseAudiences } from './codes'
export { default as StudyProgress } from './StudyProgress.vue'
