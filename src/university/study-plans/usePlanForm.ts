import { computed, watch } from 'vue'
import { useRouter } from 'vue-router'
import { choicesOf, useFormDialog, useList } from '@/core/blocks'
import { today } from '@/core/helpers/dates'
import { idFrom } from '@/core/helpers/numbers'
import type { CallResult } from '@/core/request'
import type { ExamRuleFields } from '../exam-rules/ExamRules.vue'
import type { Learner } from '../picking'
import { questionSums } from '../questions/question'
import type { Side } from '../sides'
import { addPlan, loadCourseQuestions, loadCourses, loadPlans } from './studyPlans.api'

interface PlanForm extends ExamRuleFields {
  title: string
  endDay: string
  content: string
  credits: number | ''
  belongType: Side
  courseId: number | ''
  people: Learner[]
  isExam: number
}
const withoutExam = () => ({ isExam: 0, duration: '', passScore: '', passCredit: '' }) as const

/** A new study plan. Whoever leaves its form, with or without a save, is back at the list. */
export function usePlanForm() {
  const router = useRouter()
  const dialog = useFormDialog<PlanForm>({
    blank: () => ({
      ...withoutExam(),
      title: '',
      endDay: today(),
      content: '',
      credits: 0,
      belongType: 'A',
      courseId: '',
      people: [],
    }),
    check(form): string | undefined {
      if (!form.title) return '请填写学习计划名称'
      if (!form.courseId) return '请选择课程'
      if (!form.people.length) return '请选择学习人员'
      if (questions.loading) return '课程的考题还在加载，请稍候'
      if (!form.isExam) return undefined
      if (!form.duration) return '请填写单次限时'
      if (form.passScore === '') return '请填写通过分数'
      return form.passCredit === '' ? '请填写通过学分奖励' : undefined
    },
    save: (form): Promise<CallResult<unknown>> =>
      addPlan({
        title: form.title,
        endTimestamp: new Date(`${form.endDay}T23:59:59`).getTime(),
        content: form.content,
        credits: Number(form.credits),
        courseIds: [idFrom(form.courseId)],
        userIds: form.people.map(({ userId }) => userId),
        isExam: form.isExam,
        questionNum: sums.value.totalNum,
        totalScore: sums.value.totalScore,
        duration: String(form.duration),
        passScore: String(form.passScore),
        passCredit: String(form.passCredit),
      }),
    okText: '操作成功',
    list: useList(() => loadPlans({ pageNum: 1, pageSize: 10 })),
  })
  void dialog.add()
  watch(
    () => dialog.visible,
    (isOpen) => isOpen || router.push({ name: 'studyPlan' }),
  )

  const form = () => dialog.form
  const courses = useList(() => loadCourses(form().belongType), { about: () => form().belongType })
  const questions = useList(() => loadCourseQuestions(idFrom(form().courseId)), {
    when: () => form().courseId,
    about: () => form().courseId,
  })
  const sums = computed(() => questionSums(questions.rows))

  const chooseCourse = (courseId: number | '') => Object.assign(form(), withoutExam(), { courseId })
  function changeSide(belongType: Side) {
    form().belongType = belongType
    chooseCourse('')
  }

  return {
    dialog,
    courses: computed(() => choicesOf(courses.rows, 'courseName', 'id')),
    questions,
    sums,
    mayHaveExam: computed(() => Boolean(form().courseId && questions.rows.length)),
    chooseCourse,
    changeSide,
  }
}
