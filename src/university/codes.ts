import { codeTable, type CodeOf } from '@/core/blocks'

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

/** `status` of somebody's part in an exam. */
export const examStates = codeTable({
  notTaken: { code: 0, text: '未考试', color: 'info' },
  running: { code: 1, text: '考试中', color: 'primary' },
  failed: { code: 2, text: '未通过', color: 'danger' },
  passed: { code: 3, text: '已通过', color: 'success' },
  toMark: { code: 4, text: '待批阅', color: 'warning' },
})
export type ExamState = CodeOf<typeof examStates>

/** `examStatus`: where an exam's own window lies. */
export const examPeriods = codeTable({
  ahead: { code: 0, text: '未开始', color: 'info' },
  running: { code: 1, text: '进行中', color: 'success' },
  over: { code: 2, text: '已结束', color: 'info' },
})

/** `status` of a study plan, of one of its people, and of one of their lessons. */
export const planStates = codeTable([
  { code: 0, text: '未开始', color: 'info' },
  { code: 1, text: '学习中', color: 'primary' },
  { code: 2, text: '学习完成', color: 'success' },
  { code: 3, text: '逾期未完成', color: 'danger' },
  { code: 4, text: '逾期完成', color: 'warning' },
  { code: 5, text: '延期未完成', color: 'danger' },
  { code: 6, text: '延期完成', color: 'success' },
])
