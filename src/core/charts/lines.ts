import { chartColours } from './colours'
import { animationDuration } from './parts'

/** Counts over days or names, as the option of a `<ChartBox>`. */
export function lines(names: readonly string[], series: readonly { name: string; data: readonly number[] }[]) {
  const { series: colours, text } = chartColours()
  return {
    animationDuration,
    color: colours,
    grid: { left: 16, right: 24, top: 24, bottom: 8, outerBoundsMode: 'same' },
    // names come from servers: a tip is text, never markup
    tooltip: { trigger: 'axis', renderMode: 'richText' },
    xAxis: { type: 'category', data: names, axisLabel: { color: text }, axisTick: { show: false } },
    yAxis: { type: 'value', minInterval: 1, axisLabel: { color: text } },
    series: series.map((one) => ({ ...one, type: 'line' })),
  }
}
