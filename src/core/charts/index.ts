export { default as ChartBox } from './ChartBox.vue'
/** For a screen that will show charts in a moment: the first then draws at once. */
export const fetchChartKit = () => void import('./kit').catch(() => {})
export { chartColours } from './colours'
export { lines } from './lines'
export { bars, pie } from './parts'
