import { computed } from 'vue'
import { useGridColumns, type GridColumn } from '@/core/grid'
import { shootingCounts, type SpotRow } from './spotRows'

/** Columns that are no fields of a row. */
export type SpotExtra = 'actions' | 'growNum' | 'studioName' | 'shootScheme' | 'photographerStartDate'
export type SpotColumn<Row> = GridColumn<Row, SpotExtra>

const narrow = new Set<unknown>([...shootingCounts, 'level', 'styleGroups', 'clothNum', 'clothGroups'])

/** Shown until the user's own columns have come, or when they can't be read. */
const usual: SpotColumn<SpotRow>[] = [
  { field: 'scenicName', title: '景点名称', width: 120 },
  { field: 'originalPhotoNum', title: '拍照张数', width: 90 },
  { field: 'ruDi', title: '入底', width: 90 },
  { field: 'ruCe', title: '入册', width: 90 },
  { field: 'refinedNum', title: '精修张数', width: 90 },
  { field: 'pNumber', title: 'P数', width: 90 },
  { field: 'styleGroups', title: '造型组数', width: 120 },
  { field: 'clothGroups', title: '服装组数', width: 120 },
  { field: 'clothNum', title: '服装套数', width: 120 },
  { field: 'clothRemark', title: '服装使用（备注）', width: 350 },
  { field: 'type', title: '景点类别', width: 120 },
  { field: 'level', title: '拍摄级别', width: 120 },
  { field: 'studioName', title: '拍摄影棚', width: 160 },
  { field: 'remark', title: '备注', width: 350 },
]

interface Options<Row> {
  columnType: number
  /** Changes the columns that are shown until the user's own have come. */
  withUsual?: (usual: SpotColumn<Row>[]) => SpotColumn<Row>[]
  /** Cells that need this much room, whatever the user has set. */
  leastWidths?: Record<string, number>
  /** The spots are only looked at: without what can be done with them, and the way to the column settings. */
  readonly?: boolean
}

/** The columns that the grids of all shootings share, as the user wants them. */
export function useSpotColumns<Row extends SpotRow>({ columnType, withUsual, leastWidths, readonly }: Options<Row>) {
  const settings = useGridColumns<Row, object, SpotExtra>({
    columnType,
    first: [{ field: 'growNum', title: '拍摄次数', width: 80, align: 'center' }],
    actions: readonly ? 0 : 190,
    last: readonly ? [] : undefined,
  })

  function adapt(column: SpotColumn<Row>): SpotColumn<Row> {
    const least = leastWidths?.[String(column.field)]
    if (least) return { ...column, width: Math.max(least, Number(column.width ?? 0)) }
    return narrow.has(column.field) ? { ...column, width: column.width ?? 80 } : column
  }

  const first = usual as unknown as SpotColumn<Row>[]
  const columns = computed(() => {
    const [growNum, ...others] = settings.columns
    const shown = settings.records.length ? others : [...(withUsual?.(first) ?? first), ...others]
    return [growNum!, ...shown.map(adapt)]
  })
  return {
    get columns() {
      return columns.value
    },
    resize: settings.resize,
  }
}
