export { default as PathsChoice } from './PathsChoice.vue'
export { default as TreeChoice } from './TreeChoice.vue'
