import { countColumn, tagColumn } from '@/core/grid'
import { planStates } from '../codes'

export const progressColumns = [
  {
    field: 'progress',
    title: '完成率',
    ...countColumn,
    formatter: ({ cellValue }: { cellValue: unknown }) => (typeof cellValue === 'number' ? `${cellValue}%` : ''),
  },
  { field: 'status', title: '状态', width: 120, ...tagColumn(planStates) },
] as const
