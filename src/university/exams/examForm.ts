import { required } from '@/core/helpers/texts'
import type { ExamForm } from './exams.api'

export const blankExam = (): ExamForm => ({
  examName: '',
  paper: null,
  duration: 0,
  passScore: 0,
  passCredit: 0,
  notPassCredit: 0,
  validStartTime: '',
  validEndTime: '',
  remark: '',
  people: [],
})

export const examRules = {
  examName: required('请输入考试名称'),
  duration: required('请输入考试时限'),
  passScore: required('请输入通过分数'),
  passCredit: required('请输入通过学分'),
  validStartTime: required('请输入有效时间', 'change'),
}

/** Why the exam can't be saved. */
export function examFault(exam: ExamForm): string | undefined {
  if (!exam.examName) return '考试名称不能为空'
  if (!exam.paper) return '请选择试卷'
  if (!exam.validStartTime) return '请选择有效开始时间'
  if (!exam.validEndTime) return '请选择有效结束时间'
  if (!exam.duration) return '请输入限时分钟'
  if (Number(exam.passCredit) < 0) return '请输入通过学分奖励'
  if (!exam.passScore) return '请输入通过分数'
  return exam.people.length ? undefined : '请选择需要考试的人员'
}

export const examLabels = {
  examName: '考试名称',
  paper: '试卷',
  duration: '单次限时',
  passScore: '通过分数',
  passCredit: '通过学分奖励',
  validStartTime: '有效开始时间',
  validEndTime: '有效结束时间',
  remark: '备注',
  people: '考试人员',
}
