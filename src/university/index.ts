export { courseAudiences } from './codes'
