import { countColumn, type GridColumn } from '@/core/grid'
import { minuteColumn } from '../minuteColumn'
import type { ExerciseBank } from './exercises.api'

export const bankColumns: GridColumn<ExerciseBank>[] = [
  { field: 'bankName', title: '题库名称', minWidth: 240 },
  { field: 'questionNum', title: '题目总数', ...countColumn, width: 110 },
  { field: 'createTime', title: '创建时间', ...minuteColumn },
]
