export { default as ChartBox } from './ChartBox.vue'
export { chartColours } from './colours'
export { lines } from './lines'
export { bars, pie, type ChartPart } from './parts'
