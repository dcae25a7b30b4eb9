import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { storedUser } from '@/common/session'
import { draftStore } from '@/core/drafts'
import { makeWay } from '@/core/nextUser'
import { click, field, press, pressInBox, toasts, type } from '@test/page'
import { openScreen, openState, openStudio, type Studio } from '@test/screen'
import { universityScreens } from '../../routes'
import { endOf } from './attempt'
import type { UserExam } from './exam.api'
import ExamWatch from './ExamWatch.vue'
import { useAttempt } from './useAttempt'

/** Of what the tests leave on the disk, whose records are those of the next test too. */
const { owners, draftOf } = draftStore('examAnswers')
beforeEach(async () => {
  for (const owner of await owners()) await draftOf(owner).discard()
})
afterEach(() => void vi.useRealTimers())

/** Three questions: a choice, a judgement, an essay. */
const shortExam = '两分钟快问快答'
function attemptAt({ records, user }: Pick<Studio, 'records' | 'user'>, examName = shortExam) {
  const [exam] = records.collection('exams').where({ examName })
  const { id: examUserId } = records.collection('examUsers').where({ examId: exam!.id, userId: user.clerkId })[0]!
  return {
    exam: exam!,
    examUserId,
    route: (name: string) => `/ShadowHome/${name}?examUserId=${examUserId}`,
    questions: () => records.collection('examQuestions').where({ examUserId }),
    answers: () =>
      records
        .collection('examQuestions')
        .where({ examUserId })
        .map(({ userAnswer }) => userAnswer),
    isHandedIn: () => records.collection('examUsers').find(examUserId)!.submitTime !== '',
  }
}

const soon = (read: () => unknown) => expect.poll(read, { timeout: 10_000 })
const text = () => document.body.textContent
const essay = '您的答案：'
const opened = () => soon(text).toContain('剩余时间')

const record = { userStartTime: '2026-03-01 09:00:00', validEndTime: '2026-03-01 12:00:00', duration: 60 }
test.each<[Partial<UserExam>, string | undefined]>([
  [{}, '2026-03-01 10:00:00'],
  [{ validEndTime: '2026-03-01 09:30:00' }, '2026-03-01 09:30:00'],
  [{ duration: 0 }, '2026-03-01 12:00:00'],
  [{ validEndTime: '' }, '2026-03-01 10:00:00'],
  [{ duration: 60 * 24 * 5, validEndTime: '待定' }, '2026-03-06 09:00:00'],
  [{ duration: 0, validEndTime: '' }, undefined],
])('an attempt with %j ends at %s', (fields, end) => {
  expect(endOf({ ...record, ...fields } as UserExam)).toBe(end ? Date.parse(end) : Infinity)
})

test('an exam from its start to the marked paper, over answers that get lost', async () => {
  const studio = openStudio()
  const { route, questions, answers, isHandedIn } = attemptAt(studio)
  const screen = await openScreen(universityScreens, { route: route('filmTestDetails') })
  await soon(text).toContain('答题须知')
  await press('开始考试')
  await opened()
  await press('B. 越柔')
  await type(essay, '主灯在左')
  expect(text()).toContain('1/未做')

  studio.loseAnswer('exam/stepOut', 2)
  await press('暂时离开')
  await pressInBox('确定')
  await soon(answers).toEqual(['B', '', '主灯在左'])
  await soon(toasts).toEqual([expect.stringContaining('网络连接失败')])
  // the service keeps it in a form of its own
  studio.records.collection('examQuestions').patch(questions()[2]!.id, { userAnswer: '主灯在左\n' })
  // what is changed now lies over what has arrived without a word
  await type(essay, '主灯在右')
  await press('错误')
  screen.close()

  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  expect(field(essay).value).toBe('主灯在右')
  expect(text()).toContain('0/未做')
  studio.loseAnswer('exam/submit')
  await press('提交试卷')
  await soon(text).toContain('您正在提交试卷，确认交卷吗')
  await pressInBox('确定')
  await soon(text).toContain('答题回顾')
  expect([isHandedIn(), answers()]).toEqual([true, ['B', '错误', '主灯在右']])
  expect(text()).not.toContain('查看成绩榜')
  await press('答题回顾')
  await soon(text).toMatch(/得分：\s*待批阅/)
  expect(text()).toMatch(/成绩：\s*待批阅.*通过分数：40\/100分.*回答正确/s)
})

test('who went on at another computer finds those answers, and the others that were only here', async () => {
  const studio = openStudio()
  const { route, questions } = attemptAt(studio)
  const first = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await press('A. 越硬')
  await type(essay, '只在这里')
  await soon(() => first.page.text()).toContain('2/已做')
  first.close()
  studio.records.collection('examQuestions').patch(questions()[0]!.id, { userAnswer: 'C' })

  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  expect(field(essay).value).toBe('只在这里')
  expect(document.querySelector('.question-card .is-checked')!.textContent).toContain('C')
})

test('going to another screen sends the answers, and again what didn’t arrive', async () => {
  const studio = openStudio()
  const { route, answers } = attemptAt(studio)
  const { go } = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await press('B. 越柔')
  const restore = studio.cutOff(/universityApi/)
  await go('/offlineCourseList')
  expect([toasts(), answers()]).toEqual([['答案可能没有送到服务器，已保存在这台电脑上'], ['', '', '']])
  restore()
  await go(route('filmTestPaper'))
  await opened()
  await go('/offlineCourseList')
  expect(answers()).toEqual(['B', '', ''])
  await go(route('filmTestPaper'))
  await opened()
  await go('/offlineCourseList')
  expect(studio.sent('exam/stepOut')).toHaveLength(2) // nothing was new the third time
})

test('what is chosen on a paper goes out, and undoes nothing else that was answered at another computer', async () => {
  const studio = openStudio()
  const { route, questions, answers } = attemptAt(studio)
  const { go } = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  for (const [place, userAnswer] of ['C', '错误'].entries())
    studio.records.collection('examQuestions').patch(questions()[place]!.id, { userAnswer })
  await press('A. 越硬')
  await go('/offlineCourseList')
  expect(answers()).toEqual(['A', '错误', ''])
})

test('two windows with one paper don’t undo each other’s answers', async () => {
  const studio = openStudio()
  const { examUserId, answers } = attemptAt(studio)
  const open = async () => {
    const { state } = await openState(() => useAttempt(examUserId))
    await soon(() => state.questions.length).toBe(3)
    return state
  }
  const [one, other] = [await open(), await open()]
  one.answer(one.questions[0]!, ['B'])
  await soon(() => other.answeredCount).toBe(1)
  other.answer(other.questions[1]!, ['错误'])
  await one.stepOut()
  expect(answers()).toEqual(['B', '错误', ''])
  await soon(() => other.isBusy).toBe(false)
  other.answer(other.questions[0]!, ['A'])
  other.answer(other.questions[2]!, ['一盏灯，两块板'])
  await other.submit()
  expect(answers()).toEqual(['A', '错误', '一盏灯，两块板'])
})

test('a window that closes while its paper is handed in still tells the other one', async () => {
  const studio = openStudio()
  const { examUserId, isHandedIn } = attemptAt(studio)
  const [one, other] = [await openState(() => useAttempt(examUserId)), await openState(() => useAttempt(examUserId))]
  await soon(() => one.state.questions.length && other.state.questions.length).toBe(3)
  const handedIn = one.state.submit()
  one.close()
  await handedIn
  await soon(other.at).toContain('filmTestDetails')
  expect(isHandedIn()).toBe(true)
})

test.each([
  ['numbers', ['universityApi/exam/questionDetailList data(list(*))']],
  ['no numbers', []],
])('what comes after a hand-in elsewhere is told word by word; questions have %s', async (_, beyond) => {
  const studio = openStudio({ beyond })
  const { examUserId, questions, answers } = attemptAt(studio)
  const { state } = await openState(() => useAttempt(examUserId))
  await soon(() => state.questions.length).toBe(3)
  state.answer(state.questions[0]!, ['B'])
  state.answer(state.questions[2]!, ['主灯在左'])
  studio.records.collection('examQuestions').patch(questions()[0]!.id, { userAnswer: 'B' })
  studio.records.collection('examUsers').patch(examUserId, { submitTime: '2026-03-01 10:00:00' })
  await state.submit()
  const told = () => document.querySelector('.el-message-box')?.textContent
  await soon(told).toContain('这里的以下答案没有交上：第3题“主灯在左”。')
  expect([answers(), await owners()]).toEqual([['B', '', ''], []])
})

test.each(['提交试卷', '暂时离开'])(
  '%s leaves alone what was handed in elsewhere, also where the service would take it',
  async (button) => {
    const studio = openStudio()
    const { route, examUserId } = attemptAt(studio)
    studio.accept(/exam\/(submit|stepOut)$/)
    await openScreen(universityScreens, { route: route('filmTestPaper') })
    await opened()
    await press('B. 越柔')
    studio.records.collection('examUsers').patch(examUserId, { submitTime: '2026-03-01 10:00:00' })
    await press(button)
    await pressInBox('确定')
    await soon(text).toContain('没有交上：第1题“B”')
    expect([studio.sent('exam/submit'), studio.sent('exam/stepOut')]).toEqual([[], []])
  },
)

test.each([
  [{}, '该考试还未开始，请稍后再试！'],
  [{ validStartTime: '2026-01-01 09:00:00', validEndTime: '2026-01-02 09:00:00' }, '该考试已结束'],
])('no attempt is spent outside the time of its exam: %j', async (window, words) => {
  const studio = openStudio()
  const { route, exam } = attemptAt(studio, '春季外景准备考试')
  studio.records.collection('exams').patch(exam.id, window)
  studio.accept('exam/start')
  const { at } = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await soon(at).toContain('filmTestDetails')
  expect([toasts(), studio.sent('exam/start')]).toEqual([[words], []])
})

test('a paper of just one page ends, and replies that come empty cost no answer', async () => {
  const studio = openStudio()
  const { route } = attemptAt(studio)
  const rows = Array.from({ length: 100 }, (_, place) => ({
    examQuestionId: place + 1,
    questionId: place + 1,
    type: 3,
    stem: `第${place + 1}问`,
    questionScore: 1,
    userAnswer: null,
  }))
  const page = { code: 1, msg: '', data: { list: rows } }
  studio.answer(/exam\/(start|questionList)$/, page)
  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  expect(text()).toContain('100/未做')
  await type(essay, '第一答')
  studio.answer('exam/questionList', { code: 1, msg: '', data: { list: null } })
  studio.answer(/userExamDetail/, { code: 1, msg: '', data: null })
  await press('暂时离开')
  await pressInBox('确定')
  await soon(() => studio.sent('exam/stepOut').length).toBe(1)
  const [sent] = studio.sent<{ answerList: { userAnswer?: string }[] }>('exam/stepOut')
  expect(sent!.answerList.map(({ userAnswer }) => userAnswer).filter(Boolean)).toEqual(['第一答'])
  expect(sent!.answerList).toHaveLength(100)
})

test('a service that is busy when the time is up gets the answers later', async () => {
  const studio = openStudio()
  const { route, answers, isHandedIn } = attemptAt(studio)
  const paper = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await type(essay, '停电之前')
  paper.close()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 })
  const serve = studio.refuse('exam/submit', '系统繁忙')
  const visit = async () => {
    const { close } = await openScreen(universityScreens, { route: '/ShadowHome/filmStudyTest?sty=2' })
    await soon(text).toContain(shortExam)
    close()
  }
  await visit()
  await visit()
  expect(toasts()).toEqual(['系统繁忙'])
  serve()
  await visit()
  expect([isHandedIn(), answers()]).toEqual([true, ['', '', '停电之前']])
})

test('what has arrived in another form isn’t told as late', async () => {
  const studio = openStudio()
  const { examUserId, questions, isHandedIn } = attemptAt(studio)
  const { state } = await openState(() => useAttempt(examUserId))
  await soon(() => state.questions.length).toBe(3)
  state.answer(state.questions[2]!, ['主灯在左\n'])
  studio.loseAnswer('exam/submit')
  studio.answer('exam/questionDetailList', () =>
    Response.json({
      code: 1,
      data: { list: questions().map((one) => ({ ...one, userAnswer: one.userAnswer.trim() })) },
    }),
  )
  await state.submit()
  expect(isHandedIn()).toBe(true)
  expect(document.querySelector('.el-message-box')).toBeNull()
})

test('a broken disk costs no answer either', async () => {
  const studio = openStudio()
  const { examUserId, answers } = attemptAt(studio)
  const { state } = await openState(() => useAttempt(examUserId))
  await soon(() => state.questions.length).toBe(3)
  state.answer(state.questions[0]!, ['B'])
  await soon(async () => Object.values(await draftOf((await owners())[0]!).parts())).toContain('B')
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(() => {
    throw new DOMException('broken', 'UnknownError')
  })
  state.answer(state.questions[2]!, ['主灯在左'])
  await state.submit()
  vi.restoreAllMocks()
  expect(answers()).toEqual(['B', '', '主灯在左'])
})

test('when the time is up the fields close, and the answers go out as soon as the network is back', async () => {
  const studio = openStudio()
  const { route, answers, isHandedIn } = attemptAt(studio)
  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await type(essay, '最后一秒')
  const restore = studio.cutOff()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 121_000 })
  await soon(text).toContain('答题时间已到，正在提交答卷')
  expect(document.querySelector('textarea')).toBeNull()
  expect(isHandedIn()).toBe(false)
  restore()
  vi.setSystemTime(Date.now() + 5000)
  await soon(isHandedIn).toBe(true)
  expect(answers()).toEqual(['', '', '最后一秒'])
  await soon(text).toContain('答题回顾')
  expect(studio.sent('exam/submit').length).toBeLessThan(4)
})

test('a service that says nothing holds no answers back', async () => {
  const studio = openStudio()
  const { route, answers, isHandedIn } = attemptAt(studio)
  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await type(essay, '交上去')
  const releases = ['userExamDetail', 'getSystemTime', 'questionList'].map((path) => studio.hold(path))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 121_000 })
  await soon(isHandedIn).toBe(true)
  expect(answers()).toEqual(['', '', '交上去'])
  await Promise.all(releases.map((release) => release()))
})

test('nor does one that is too busy to say how the exam stands', async () => {
  const studio = openStudio()
  const { route, answers, isHandedIn } = attemptAt(studio)
  await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await type(essay, '交上去')
  studio.refuse(/userExamDetail/, '系统繁忙')
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 121_000 })
  await soon(isHandedIn).toBe(true)
  expect(answers()).toEqual(['', '', '交上去'])
})

test('a hand-in whose answer never comes is found done', async () => {
  const studio = openStudio()
  const { examUserId } = attemptAt(studio)
  const { state, at } = await openState(() => useAttempt(examUserId))
  await soon(() => state.questions.length).toBe(3)
  const release = studio.hold('exam/submit')
  const wait = window.setTimeout
  const hurry = (run: () => void, time?: number) => wait(run, Math.min(time ?? 0, 2000))
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(hurry as unknown as typeof setTimeout)
  void state.submit()
  await soon(at).toContain('filmTestDetails')
  vi.restoreAllMocks()
  await release()
})

test('who was called away from an exam comes back to it by the tab, until they choose another page', async () => {
  const studio = openStudio()
  const { route } = attemptAt(studio)
  const { go, at } = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await go('/offlineCourseList')
  await go('/ShadowHome/filmHome')
  await opened()
  await go('/ShadowHome/filmHome')
  expect(at()).toBe('/ShadowHome/filmHome')
})

test('who signs out at an exam is signed out, and the next one isn’t led to it', async () => {
  const studio = openStudio()
  const { route } = attemptAt(studio)
  const { go, at } = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  storedUser.remove()
  await go('/login')
  expect(at()).toBe('/login')
  makeWay()
  storedUser.set(studio.user)
  await go('/ShadowHome/filmHome')
  expect(at()).toBe('/ShadowHome/filmHome')
})

test('a time that ends while another screen is shown ends the exam, once papers open elsewhere had their turn', async () => {
  const studio = openStudio()
  const { examUserId, answers, isHandedIn } = attemptAt(studio)
  const paper = await openState(() => useAttempt(examUserId))
  await soon(() => paper.state.questions.length).toBe(3)
  paper.state.answer(paper.state.questions[0]!, ['B'])
  paper.close()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 121_000 })
  const watch = await openScreen(ExamWatch)
  await new Promise((done) => setTimeout(done, 500))
  expect(isHandedIn()).toBe(false)
  watch.close()
  vi.setSystemTime(Date.now() + 30_000)
  await openScreen(ExamWatch)
  await soon(() => [isHandedIn(), answers(), toasts()]).toEqual([true, ['B', '', ''], ['答题时间已到，答卷已自动提交']])
})

test('a paper that was left open is handed in by the next page, unless there is more time by now', async () => {
  const studio = openStudio()
  const { exam, route, answers, isHandedIn } = attemptAt(studio)
  const paper = await openScreen(universityScreens, { route: route('filmTestPaper') })
  await opened()
  await type(essay, '停电之前')
  paper.close()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 600_000 })

  const visit = async () => {
    const { close } = await openScreen(universityScreens, { route: '/ShadowHome/filmStudyTest?sty=2' })
    await soon(text).toContain(shortExam)
    close()
  }
  studio.records.collection('exams').patch(exam.id, { duration: 15 })
  const restore = studio.cutOff(/userExamDetail/)
  await visit()
  restore()
  await visit()
  expect(isHandedIn()).toBe(false)
  vi.setSystemTime(Date.now() + 600_000)
  studio.records.collection('exams').patch(exam.id, { validEndTime: exam.validStartTime })
  await visit()
  expect([isHandedIn(), answers()]).toEqual([true, ['', '', '停电之前']])
})

test.each([
  ['上月外拍安全测验', []],
  ['一灯布光小测', ['答题回顾', '查看成绩榜']],
  ['新人上岗考核', ['继续考试']],
  ['春季外景准备考试', ['开始考试']],
])('%s offers %j', async (examName, offered) => {
  const studio = openStudio()
  const { route } = attemptAt(studio, examName)
  const { page, at } = await openScreen(universityScreens, { route: route('filmTestDetails') })
  await soon(text).toContain(examName)
  expect(page.findAll('.actions button').map((button) => button.text())).toEqual(offered)
  if (examName === '春季外景准备考试') {
    await press('开始考试')
    expect(toasts()).toEqual(['该考试还未开始，请稍后再试！'])
    expect(at()).toContain('filmTestDetails')
  }
  if (offered.includes('查看成绩榜')) {
    await press('查看成绩榜')
    await soon(() => document.querySelector('.el-dialog td')?.textContent).toBeTruthy()
    const scores = [...document.querySelectorAll('.el-dialog td:last-child')].map(({ textContent }) => textContent)
    expect(scores).toEqual(scores.toSorted((first, second) => parseFloat(second!) - parseFloat(first!)))
    await click(document.querySelector('.el-dialog__headerbtn'))
  }
})
