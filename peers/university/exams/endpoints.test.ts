import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'

test('only who set an exam marks it, after the hand-in, within the points of each essay, and once', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const marker = collection('clerks').where({ account: '13800000001' })[0]!.id
  const { id: stranger } = collection('clerks')
    .where({ status: 1 })
    .find(
      ({ storeId, roleIds }) => storeId === 2 && roleIds.some((id) => collection('roles').find(id)?.name === '店长'),
    )!
  const exam = collection('exams').where({ examName: '新人上岗考核' })[0]!
  const attempts = collection('examUsers').where({ examId: exam.id })
  const essaysOf = (examUserId: number) => collection('examQuestions').where({ examUserId, type: 3 })
  const handedIn = attempts.find(({ id, submitTime }) => submitTime && essaysOf(id)[0]!.userScore === null)!
  const underWay = attempts.find(({ userStartTime, submitTime }) => userStartTime && !submitTime)!

  const give = (clerkId: number, examUserId: number, score?: number) =>
    ask(clerkId, 'post /kestrow_open_platform/university/exam/read', {
      examUserId,
      readList: [{ examQuestionId: essaysOf(examUserId)[0]!.id, score }],
    })
  for (const [clerkId, attempt, score, msg] of [
    [stranger, handedIn, 5, '已不在考试名单中'],
    [marker, underWay, 5, '还没有交卷'],
    [marker, handedIn, undefined, '得分应在0到10之间'],
    [marker, handedIn, 11, '得分应在0到10之间'],
    [marker, handedIn, 5, '批阅成功'],
    [marker, handedIn, 6, '已由同事批阅'],
  ] as const)
    expect((await give(clerkId, attempt.id, score)).msg).toContain(msg)
  expect(essaysOf(handedIn.id)[0]!.userScore).toBe(5)
})
