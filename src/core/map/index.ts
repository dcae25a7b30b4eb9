export { default as MapPicker } from './MapPicker.vue'
