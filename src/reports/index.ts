/** A store's visitors, looks at packages and new customers, day by day: `<DayLineChart :message="json" />`. */
export { default as DayLineChart } from './day-chart/DayLineChart.vue'
