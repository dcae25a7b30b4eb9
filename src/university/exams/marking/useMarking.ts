import { computed, shallowRef } from 'vue'
import { useFormDialog } from '@/core/blocks'
import { mapData } from '@/core/request'
import { loadAnswers, sendMarks, type ExamAnswer, type Participant } from '../exams.api'

/** By `examQuestionId`; '' until they are typed. */
type Points = Record<number, number | ''>

const isWaiting = ({ isRead }: ExamAnswer) => Number(isRead) === 1

/** Somebody's answers, and the points that a marker gives for essays. */
export function useMarking({ examUserId }: Participant) {
  const answers = shallowRef<ExamAnswer[]>([])
  const waiting = computed(() => answers.value.filter(isWaiting))
  const numberOf = ({ examQuestionId }: ExamAnswer) =>
    answers.value.findIndex((answer) => answer.examQuestionId === examQuestionId) + 1

  let outcome = ''
  /** Reads the answers again first: what a colleague has marked meanwhile stays as it is. */
  async function save({ points }: { points: Points }) {
    const now = await loadAnswers(examUserId)
    if (!now.ok) return now
    const mine = waiting.value
    answers.value = now.data
    const theirs = now.data.filter(
      (answer) =>
        !isWaiting(answer) &&
        mine.some(({ examQuestionId }) => examQuestionId === answer.examQuestionId) &&
        Number(answer.userScore) !== points[answer.examQuestionId],
    )
    outcome = theirs.length ? `第${theirs.map(numberOf).join('、')}题同事已先批阅，以同事的分数为准` : '批阅成功'
    const [first] = waiting.value
    if (!first) return mapData(now, () => null)
    return sendMarks(
      first,
      waiting.value.map(({ examQuestionId, questionScore }) => {
        const score = points[examQuestionId] ?? ''
        return { examQuestionId, score, isCorrect: Number(score) === Number(questionScore) ? 1 : 0 }
      }),
    )
  }

  const unmarked = (): { points: Points } => ({
    points: Object.fromEntries(waiting.value.map(({ examQuestionId }) => [examQuestionId, ''])),
  })
  const dialog = useFormDialog<{ points: Points }>({
    blank: () => ({ points: {} }),
    async load() {
      const result = await loadAnswers(examUserId)
      if (result.ok) answers.value = result.data
      return mapData(result, unmarked)
    },
    // `save` reads the answers again by itself
    read: () => Promise.resolve({ ok: true, data: unmarked(), msg: '' }),
    check({ points }) {
      const open = waiting.value.find(({ examQuestionId }) => (points[examQuestionId] ?? '') === '')
      return open && `请给第${numberOf(open)}题打分`
    },
    save,
    okText: () => outcome,
  })
  void dialog.edit({ points: {} })

  return { dialog, answers, waiting, isWaiting }
}
