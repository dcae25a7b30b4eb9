import { countColumn, tagColumn } from '@/core/grid'
import { planStates } from '../codes'

export const progressColumns = [
  {
    field: 'progress',
    title: '完成率',
    ...countColumn,
    formatter: ({ cellValue }: { cellValue: unknown }) => `${Number(cellValue ?? 0)}%`,
  },
  { field: 'status', title: '状态', width: 120, ...tagColumn(planStates) },
] as const
