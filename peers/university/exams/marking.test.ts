import { expect, test } from 'vitest'
import { awardKinds, examStates } from '../../../facts/university'
import { askStudio } from '../../../test/askStudio'
import { momentText, minutesAgo } from '../../kernel/moments'
import { noteOpened, noteVisit, noteWatched, progressOf } from '../courses/studies'
import { awardsOf } from '../learning/awards'
import { planProgress, planState } from '../study-plans/progress'
import { beginAttempt } from './attempts'
import { mark, resultOf } from './marking'
import type { ExamQuestion } from './records'

const question: ExamQuestion = {
  id: 1,
  examUserId: 1,
  questionId: 1,
  type: 0,
  stem: '',
  choices: '',
  answer: 'B',
  questionScore: 5,
  userAnswer: '',
  userScore: null,
}

test.each([
  [{ type: 0, userAnswer: 'B' }, 1, 0, 5],
  [{ type: 0, userAnswer: '' }, 0, 0, 0],
  [{ type: 1, answer: 'ACD', userAnswer: 'D,A,C' }, 1, 0, 5],
  [{ type: 1, answer: 'A、C', userAnswer: 'A' }, 0, 0, 0],
  [{ type: 2, answer: '错误', userAnswer: '错误' }, 1, 0, 5],
  [{ type: 3, answer: '补光', userAnswer: '补光' }, 0, 1, null],
  [{ type: 3, answer: '补光', userAnswer: '' }, 0, 0, 0],
  [{ type: 3, answer: '补光', userAnswer: '打灯', userScore: 2.5 }, 0, 0, 2.5],
  [{ type: 3, answer: '补光', userAnswer: '打灯', userScore: 5 }, 1, 0, 5],
])('%j is marked', (given, isCorrect, isRead, userScore) => {
  expect(mark({ ...question, ...given })).toEqual({ isCorrect, isRead, userScore })
})

test('a passed exam pays once, whatever is marked again or asked of others later', () => {
  const { records } = askStudio()
  const { collection } = records
  const exam = collection('exams')
    .all()
    .find(({ examName }) => examName === '一灯布光小测')!
  const { id: userId } = collection('clerks').where({ storeId: 2, status: 1 })[0]!
  const attempt = collection('examUsers').insert({ examId: exam.id, userId, userStartTime: '', submitTime: '' })
  expect(resultOf(records, attempt).status).toBe(examStates.notTaken)

  beginAttempt(records, attempt)
  beginAttempt(records, collection('examUsers').find(attempt.id)!)
  const paper = collection('examQuestions').where({ examUserId: attempt.id })
  expect(paper).toHaveLength(collection('questions').where({ courseId: exam.courseId }).length)
  for (const { id, answer } of paper) collection('examQuestions').patch(id, { userAnswer: answer })
  const handedIn = collection('examUsers').patch(attempt.id, { submitTime: momentText() })!
  expect(resultOf(records, handedIn)).toEqual({ status: examStates.toMark, score: null })

  const essay = paper.find(({ type }) => type === 3)!
  for (const [userScore, status] of [
    [0, examStates.passed],
    [essay.questionScore, examStates.passed],
  ] as const) {
    collection('examQuestions').patch(essay.id, { userScore })
    expect(resultOf(records, handedIn)).toMatchObject({ status })
    const paid = awardsOf(records, userId).filter(({ type }) => type === awardKinds.exam)
    expect(paid).toMatchObject([{ content: exam.examName, credit: exam.passCredit }])
    collection('exams').patch(exam.id, { passScore: 9999, passCredit: 1 })
  }
})

test('only what can have been watched counts: no leap to the end, no second time, no second window', () => {
  const { records } = askStudio()
  const { collection } = records
  const lesson = collection('lessons')
    .where({ verifyStatus: 1 })
    .find(({ totalPeriod }) => totalPeriod >= 600)!
  const { id: userId } = collection('clerks').insert({ ...collection('clerks').all()[0]!, id: undefined })
  const day = noteVisit(records, userId)
  collection('learnerDays').patch(day.id, { firstTime: minutesAgo(300) })
  const { id: playbackId } = noteOpened(records, userId, lesson)
  const play = (minutes: number) => collection('playbacks').patch(playbackId, { since: minutesAgo(minutes) })
  const length = lesson.totalPeriod
  noteWatched(records, userId, lesson, { position: length, isAtEnd: true })
  expect(progressOf(records, userId, lesson)).toMatchObject({ percent: 0, finishedTime: '' })

  play(5)
  noteWatched(records, userId, lesson, { position: 300, isAtEnd: false })
  noteWatched(records, userId, lesson, { position: 600, isAtEnd: false })
  expect(progressOf(records, userId, lesson).seconds).toBe(300)
  play(length / 60)
  noteWatched(records, userId, lesson, { position: length, isAtEnd: true })
  play(length / 60)
  noteWatched(records, userId, lesson, { position: length, isAtEnd: true })
  expect(progressOf(records, userId, lesson)).toMatchObject({ percent: 100, seconds: length })
  expect(awardsOf(records, userId).filter(({ type }) => type === awardKinds.lesson)).toHaveLength(1)
})

test('the demo has plans in every state', () => {
  const { records } = askStudio()
  const states = records
    .collection('studyPlans')
    .all()
    .map((plan) => planState(planProgress(records, plan, 1), plan))
  expect(states.toSorted((one, other) => one - other)).toEqual([0, 1, 2, 3, 4, 5, 6])
})
