export { default as Cek } from './Cek.vue'
export { default as Lbeditor } from './Lbeditor.vue'
export { default as RichText } from './RichText.vue'
export { textOf } from './textOf'
