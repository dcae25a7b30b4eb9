import { codeTable, type CodeOf } from '@/core/blocks'
import * as codes from '@facts/university'

/** Who may study a course of the operator's, and what a store's membership makes of its staff. */
export const courseAudiences = codeTable([
  { code: 1, text: '无' },
  { code: 2, text: '付费用户' },
  { code: 3, text: '品牌加盟用户' },
])

/** `type` of a lesson. */
export const lessonTypes = codeTable({
  film: { code: 0, text: '视频', color: 'primary' },
  sound: { code: 1, text: '音频', color: 'success' },
})
export type LessonType = CodeOf<typeof lessonTypes>

export const examStates = codeTable(codes.examStates, {
  notTaken: { text: '未考试', color: 'info' },
  running: { text: '考试中', color: 'primary' },
  failed: { text: '未通过', color: 'danger' },
  passed: { text: '已通过', color: 'success' },
  toMark: { text: '待批阅', color: 'warning' },
})
export type ExamState = CodeOf<typeof examStates>

export const examPeriods = codeTable(codes.examPeriods, {
  ahead: { text: '未开始', color: 'info' },
  running: { text: '进行中', color: 'success' },
  over: { text: '已结束', color: 'info' },
})

export const planStates = codeTable(codes.planStates, {
  untouched: { text: '未开始', color: 'info' },
  begun: { text: '学习中', color: 'primary' },
  done: { text: '学习完成', color: 'success' },
  overdue: { text: '逾期未完成', color: 'danger' },
  doneLate: { text: '逾期完成', color: 'warning' },
  extended: { text: '延期未完成', color: 'danger' },
  doneExtended: { text: '延期完成', color: 'success' },
})
