import { expect, test } from 'vitest'
import { cellsOf, click, dialog, field, opens, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { blankExam, examFault } from './examForm'
import ExamManage from './ExamManage.vue'
import { loadExam, saveExam, type ExamForm } from './exams.api'

const closed = () => expect.poll(dialog).toBeUndefined()
const examNamed = ({ collection }: Studio['records'], examName: string) => collection('exams').where({ examName })[0]!

const whole: ExamForm = {
  ...blankExam(),
  examName: '入职考试',
  paper: { id: 1, courseName: '', questionNum: 1, totalScore: 10 },
  duration: 30,
  passScore: 600,
  validStartTime: '2026-03-01 09:00:00',
  validEndTime: '2026-03-02 18:00:00',
  people: [{ userId: 1, userName: '', roles: '', account: '', storeName: '' }],
}
test.each<[Partial<ExamForm>, string | undefined]>([
  [{}, undefined],
  [{ examName: '', paper: null }, '考试名称不能为空'],
  [{ paper: null, duration: 0 }, '请选择试卷'],
  [{ validStartTime: '' }, '请选择有效开始时间'],
  [{ duration: 0, passScore: 0 }, '请输入限时分钟'],
  [{ passCredit: -1 }, '请输入通过学分奖励'],
  [{ passScore: 0, people: [] }, '请输入通过分数'],
  [{ people: [] }, '请选择需要考试的人员'],
])('an exam with %j: %s', (fields, fault) => expect(examFault({ ...whole, ...fields })).toBe(fault))

test('an exam asks the questions of a course; each of its people has a part in it', async () => {
  const { sent, records, page } = await openScreen(ExamManage)
  await press('添加考试')
  await type('考试名称', '布光复测')
  await press('选择试卷')
  await opens('课程名称')
  await type('课程名称', '全家福')
  await press('查询')
  await click(rowOf('一盏灯拍全家福'))
  await press('确定')
  await closed()
  await press('选择人员')
  await opens('个人')
  await tick('周慧敏')
  await press('确定')
  await closed()
  const period = [whole.validStartTime, whole.validEndTime]
  page.findComponent({ name: 'Picker' }).vm.$emit('update:modelValue', period)
  await type('单次限时(分钟)', '30')
  await type('通过分数', '60')
  await press('保存')
  expect(toasts().at(-1)).toBe('添加成功')
  expect(sent('exam/save')[0]).toMatchObject({
    questionNum: 3,
    totalScore: 100,
    duration: 30,
    passScore: 60,
    passCredit: 0,
    notPassCredit: 0,
    examUserList: [{ userId: expect.any(Number) }],
  })
  expect(cellsOf('布光复测')).toMatchObject({ 题目数量: '3', 总分: '100' })
  const { id: examId } = examNamed(records, '布光复测')
  expect(records.collection('examUsers').where({ examId })).toHaveLength(1)
})

test('an exam that two people edit keeps the participants of both, and everybody their attempts', async () => {
  const { records } = await openScreen(ExamManage)
  const exam = examNamed(records, '一灯布光小测')
  const attempts = records.collection('examUsers').where({ examId: exam.id })
  await press('编辑', rowOf(exam.examName))
  await type('通过分数', '70')
  const asked = new Set(attempts.map(({ userId }) => userId))
  const { id: userId } = records
    .collection('clerks')
    .where({ storeId: 1, status: 1 })
    .find(({ id }) => !asked.has(id))!
  const added = records.collection('examUsers').insert({ examId: exam.id, userId, userStartTime: '', submitTime: '' })
  await press('保存')
  expect(records.collection('exams').find(exam.id)).toMatchObject({ passScore: 70, planId: exam.planId })
  expect(records.collection('examUsers').where({ examId: exam.id })).toEqual([...attempts, added])

  await press('编辑', rowOf(exam.examName))
  await press('移除', rowOf('周慧敏'))
  await press('保存')
  await pressInBox('确定')
  expect(toasts().at(-1)).toContain('已经开始考试，不能移除')
})

test('another paper never comes with a pass mark that a colleague has set for the old one', async () => {
  const { records } = await openScreen(ExamManage)
  const exam = examNamed(records, '一灯布光小测')
  await press('编辑', rowOf(exam.examName))
  await press('选择试卷')
  await opens('课程名称')
  await click(rowOf('曝光一百二十问'))
  await press('确定')
  await closed()
  const stored = records.collection('exams').patch(exam.id, { passScore: 95 })
  await press('保存')
  await pressInBox('保留同事的')
  expect(records.collection('exams').find(exam.id)).toEqual(stored)
})

test('an edited exam keeps its course, whatever the service calls it in the row beside', async () => {
  const { answer, sent } = openStudio()
  const paper = { courseId: 7, questionNum: 3, totalScore: 100 }
  answer('exam/detail/2', { code: 1, data: { ...whole, ...paper, courseDetail: { key: 7, title: '全家福' } } })
  const found = await loadExam(2)
  if (found.ok) await saveExam(found.data, 2)
  expect(sent('exam/update')).toMatchObject([paper])
})

/** An attempt whose two essays wait, opened by a marker. */
async function openWaiting() {
  const studio = await openScreen(ExamManage)
  const { collection } = studio.records
  await press('查看', rowOf('新人上岗考核'))
  await opens('手机号')
  await press('批阅', rowOf('待批阅'))
  await opens('提交批阅')
  const examId = examNamed(studio.records, '新人上岗考核').id
  const { id: examUserId } = collection('examUsers')
    .where({ examId })
    .find(({ submitTime, id }) => {
      const essays = collection('examQuestions').where({ examUserId: id, type: 3 })
      return submitTime && essays.every(({ userScore }) => userScore === null)
    })!
  const questions = collection('examQuestions').where({ examUserId })
  const essays = () => collection('examQuestions').where({ examUserId, type: 3 })
  const placeOf = (id: number) => questions.findIndex((one) => one.id === id) + 1
  const [first, second] = essays().map(({ id }) => `第${placeOf(id)}题得分`)
  return { ...studio, essays, first: first!, second: second! }
}

test('every essay gets its points; what a colleague has marked meanwhile stays', async () => {
  const { sent, records, essays, first, second } = await openWaiting()
  await type(first, '4')
  await press('提交批阅')
  expect(toasts().at(-1)).toBe(`请给${second.replace('得分', '打分')}`)
  await type(second, '100')
  await press('提交批阅')
  expect([toasts().at(-1), field(second).value, sent('exam/read')]).toEqual(['不能大于10', '100', []])
  await type(second, '10')

  records.collection('examQuestions').patch(essays()[0]!.id, { userScore: 7 })
  await press('提交批阅')
  expect(sent('exam/read')).toMatchObject([
    { readList: [{ examQuestionId: essays()[1]!.id, score: 10, isCorrect: 1 }] },
  ])
  expect(essays().map(({ userScore }) => userScore)).toEqual([7, 10])
  expect(toasts().at(-1)).toContain('同事已先批阅')
  await expect.poll(() => document.body.textContent).not.toContain('待批阅')
})

test('typed marks outlive a slip, and are not sent again when the answer got lost', async () => {
  const { sent, essays, first, second, loseAnswer } = await openWaiting()
  await type(first, '4')
  await press('取消')
  await pressInBox('取消')
  await type(second, '5')
  loseAnswer('exam/read', 2)
  await press('提交批阅')
  expect(field(first).value).toBe('4')
  await press('提交批阅')
  expect(sent('exam/read')).toHaveLength(1)
  expect(toasts().at(-1)).toBe('批阅成功')
  expect(essays().map(({ userScore }) => userScore)).toEqual([4, 5])
})

test('all answers of a long paper are shown', async () => {
  await openScreen(ExamManage, { as: '平台运营' })
  await press('查看', rowOf('曝光一百二十问'))
  await opens('手机号')
  await press('答卷', rowOf('已通过'))
  await opens('120、')
  expect(document.querySelectorAll('.question-card')).toHaveLength(120)
  expect(dialog()!.textContent).not.toContain('提交批阅')
})

test('an exam goes with all attempts once the user agrees', async () => {
  const { records } = await openScreen(ExamManage)
  const { id: examId } = examNamed(records, '春季外景准备考试')
  await press('删除', rowOf('春季外景准备考试'))
  await pressInBox('确定')
  await expect.poll(() => records.collection('exams').find(examId)).toBeUndefined()
  expect(records.collection('examUsers').where({ examId })).toEqual([])
})
