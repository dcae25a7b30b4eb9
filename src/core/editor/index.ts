export { default as RichText } from './RichText.vue'
export { textOf } from './textOf'
