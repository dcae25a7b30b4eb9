export { default as ChartBox } from './ChartBox.vue'
export { chartColours } from './colours'
export { lines } from './lines'
