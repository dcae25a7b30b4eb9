import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { minutesAgo } from '../../kernel/moments'

const path = '/kestrow_open_platform/universityApi/exam'

test('nobody learns a right answer before the hand-in, or reaches an attempt that isn’t theirs', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [exam] = collection('exams').where({ examName: '一灯布光小测' })
  const [own, other] = [1, 2].map((place) => collection('clerks').where({ account: `1380000000${place}` })[0]!.id)
  const attempt = collection('examUsers').insert({
    examId: exam!.id,
    userId: own!,
    userStartTime: '',
    submitTime: '',
  })
  const examUserId = attempt.id
  const calls = (list: object[] = []): [request: string, body?: object][] => [
    [`get ${path}/userExamDetail/${examUserId}`],
    [`get ${path}/detail?examUserId=${examUserId}`],
    [`post ${path}/start`, { examUserId }],
    [`get ${path}/questionList?examUserId=${examUserId}`],
    [`get ${path}/questionDetailList?examUserId=${examUserId}`],
    [`post ${path}/stepOut`, { examUserId, answerList: list }],
    [`post ${path}/submit`, { examUserId, answerList: list }],
  ]
  for (const [request, body] of calls())
    expect(await ask(other!, request, body)).toMatchObject({ code: 0, msg: '该考试不存在或已删除', data: null })
  expect(collection('examUsers').find(examUserId)).toEqual(attempt)

  const rightAnswer = /"answer"|主灯在侧上方/
  for (const [request, body] of calls().slice(0, -1))
    expect(JSON.stringify(await ask(own!, request, body))).not.toMatch(rightAnswer)
  // who marks the exam takes it too
  const marking = 'post /kestrow_open_platform/university/exam/user/examQuestion'
  expect(JSON.stringify(await ask(own!, marking, { examUserId }))).not.toMatch(rightAnswer)

  const paper = collection('examQuestions').where({ examUserId })
  const foreign = collection('examQuestions')
    .all()
    .find((question) => question.examUserId !== examUserId)!
  const answerList = [foreign, ...paper].map(({ id }) => ({ examQuestionId: id, userAnswer: 'B' }))
  const submit = calls(answerList).at(-1)!
  expect(await ask(own!, ...submit)).toMatchObject({ code: 1 })
  expect(collection('examQuestions').find(foreign.id)).toEqual(foreign)
  expect(JSON.stringify(await ask(own!, ...calls()[4]!))).toMatch(rightAnswer)

  answerList.forEach((one) => (one.userAnswer = 'C'))
  expect(await ask(own!, ...calls(answerList).at(-1)!)).toMatchObject({ code: 0, msg: '答卷已提交' })
  expect(collection('examQuestions').find(paper[0]!.id)!.userAnswer).toBe('B')
})

test('an exam begins only while it runs, and a begun one is taken late', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [exam] = collection('exams').where({ examName: '两分钟快问快答' })
  const { id: examUserId, userId } = collection('examUsers').where({ examId: exam!.id })[0]!
  const start = () => ask(userId, `post ${path}/start`, { examUserId })
  collection('exams').patch(exam!.id, { validStartTime: minutesAgo(-5) })
  expect(await start()).toMatchObject({ code: 0, msg: '该考试还未开始，请稍后再试！' })
  collection('exams').patch(exam!.id, { validStartTime: minutesAgo(9), validEndTime: minutesAgo(5) })
  expect(await start()).toMatchObject({ code: 0, msg: '该考试已结束' })
  collection('exams').patch(exam!.id, { validEndTime: minutesAgo(-5) })
  const begun = await start()
  expect(begun).toMatchObject({ code: 1, data: { total: 3 } })
  collection('exams').patch(exam!.id, { validEndTime: minutesAgo(5) })
  expect(await start()).toEqual(begun)
  expect(await ask(userId, `post ${path}/submit`, { examUserId })).toMatchObject({ code: 1 })
})
