import { computed } from 'vue'
import { useGridColumns, type GridColumn } from '@/core/grid'
import type { SpotLine } from '../package'
import { shootingCounts } from './shootings'

export type ShootingColumn = GridColumn<SpotLine, 'actions' | 'growNum' | 'type' | 'studioName'>

const narrow = new Set<string | undefined>([...shootingCounts, 'level', 'styleGroups', 'clothNum', 'clothGroups'])

/** Shown until the user's own columns have come, or when they can't be read. */
const usual: ShootingColumn[] = [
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

const adapt = (column: ShootingColumn) => (narrow.has(column.field) ? { ...column, width: column.width ?? 80 } : column)

/** The columns that the grids of all shootings share, as the user wants them. */
export function useShootingColumns() {
  const settings = useGridColumns<SpotLine, object, 'actions' | 'growNum'>({
    columnType: 83,
    first: [{ field: 'growNum', title: '拍摄次数', width: 90, align: 'center' }],
    actions: 190,
  })
  const columns = computed<ShootingColumn[]>(() => {
    const [growNum, ...others] = settings.columns
    const shown = settings.records.length ? others : [...usual, ...others]
    return [growNum!, ...shown.map(adapt)]
  })
  return { settings, columns }
}
