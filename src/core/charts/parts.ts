import { chartColours } from './colours'

/** One of the parts that a sum divides into. */
export interface ChartPart {
  name: string
  value: number
  /** In percent of the sum. */
  ratio: number | string
}

interface Point {
  dataIndex: number
}
const barWidth = 18
/** In milliseconds: figures are there to be read. */
export const animationDuration = 150

/** Parts as bars, for a `<ChartBox>`: lying beside their names, or `standing` above them. */
export function bars(parts: readonly ChartPart[], { standing = false } = {}) {
  const { accent, text, label } = chartColours()
  // by the place: two parts may have one name
  const labelOf = ({ dataIndex }: Point) => `${parts[dataIndex]?.value} (${parts[dataIndex]?.ratio}%)`
  const names = {
    type: 'category',
    data: parts.map(({ name }) => name),
    inverse: !standing,
    axisLabel: { color: text },
    axisTick: { show: false },
  }
  const values = { type: 'value', splitLine: { show: false }, axisLabel: { color: text } }
  return {
    animationDuration,
    color: [accent],
    grid: { left: 10, right: standing ? 10 : 60, top: standing ? 60 : 10, bottom: 10, outerBoundsMode: 'same' },
    tooltip: {
      renderMode: 'richText',
      formatter: (point: Point) => `${parts[point.dataIndex]?.name} ${labelOf(point)}`,
    },
    xAxis: standing ? names : values,
    yAxis: standing ? values : names,
    series: [
      {
        type: 'bar',
        barWidth,
        data: parts.map(({ value }) => value),
        label: { show: true, color: label, formatter: labelOf, position: standing ? 'top' : ['80%', '25%'] },
      },
    ],
  }
}

/** Parts as the slices of a pie. */
export function pie(parts: readonly ChartPart[]) {
  const { series: colours, text } = chartColours()
  const ratiosOf = (wanted: string) => parts.filter(({ name }) => name === wanted).map(({ ratio }) => `${ratio}%`)
  return {
    animationDuration,
    color: colours,
    tooltip: { renderMode: 'richText', formatter: '{b} : {c} ({d}%)' },
    legend: {
      type: 'scroll',
      bottom: 0,
      left: 'center',
      width: '90%',
      itemWidth: 14,
      textStyle: { color: text },
      formatter: (name: string) => `${name} (${ratiosOf(name).join('、')})`,
    },
    series: [
      {
        type: 'pie',
        radius: '55%',
        center: ['50%', '50%'],
        selectedMode: 'single',
        data: parts.map(({ name, value }) => ({ name, value })),
        label: { color: text, formatter: '{b}: {c} ({d}%)' },
        labelLine: { length: 6, length2: 10 },
        emphasis: { itemStyle: { shadowBlur: 10, shadowColor: 'rgb(0 0 0 / 50%)' } },
      },
    ],
  }
}
