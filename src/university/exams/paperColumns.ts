import { countColumn, type GridColumn } from '@/core/grid'
import type { ExamPaper } from './exams.api'

export const paperColumns: GridColumn<ExamPaper>[] = [
  { field: 'courseName', title: '课程名称', minWidth: 240 },
  { field: 'questionNum', title: '题目数量', ...countColumn, width: 100 },
  { field: 'totalScore', title: '总分', ...countColumn },
]
