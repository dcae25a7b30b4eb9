export { default as TreeChoice } from './TreeChoice.vue'
