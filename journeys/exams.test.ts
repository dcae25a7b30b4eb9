import { join } from 'node:path'
import { chromium, type BrowserContext, type Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { awardKinds, examStates } from '../facts/university'
import { debuggingAddress, startBrowser } from '../host/windows/browser'
import { demoAccounts } from '../peers/common/organisation/records'
import { momentText } from '../peers/kernel/moments'
import type { Records } from '../peers/kernel/records'
import { resultOf } from '../peers/university/exams/marking'
import { awardsOf } from '../peers/university/learning/awards'
import { moveClock } from '../test/clock'
import { keepTime, openClient, sessionOf } from './harness'
import { userOf } from './user'

type Client = Awaited<ReturnType<typeof openClient>>

/** 前台 at a computer whose browser can be killed: the next one has what was on the disk, and they sign in again. */
function learnerAt({ host, folder, records }: Client) {
  const [clerk] = records.collection('clerks').where({ account: demoAccounts[1]!.account })
  const profile = join(folder, 'learner')
  let running: { context: BrowserContext; kill: () => Promise<unknown> } | undefined
  let lead = 0

  async function start() {
    const order = { profile, address: 'about:blank', headless: true, test: true }
    const { process, exited } = await startBrowser(order)
    const browser = await chromium.connectOverCDP(await debuggingAddress(profile), { isLocal: true })
    const [context] = browser.contexts()
    await keepTime(context!)
    return { context: context!, kill: () => (process.kill('SIGKILL'), exited) }
  }
  async function killBrowser() {
    await running?.kill()
    running = undefined
  }
  onTestFinished(killBrowser)

  return {
    userId: clerk!.id,
    async open(route: string, prepare?: (page: Page) => Promise<unknown>) {
      running ??= await start()
      const page = await running.context.newPage()
      await page.goto(`${host.address}settings.json`)
      await sessionOf(records, '', clerk!).keepIn(page)
      await page.route(/getSystemTime/, async (request) => {
        const response = await request.fetch()
        const { data, ...reply } = (await response.json()) as { data: string }
        await request.fulfill({ response, json: { ...reply, data: momentText(new Date(Date.parse(data) + lead)) } })
      })
      await prepare?.(page)
      await page.goto(`${host.address}${route}`)
      return page
    },
    killBrowser,
    /** Only the page dies. */
    async crash(page: Page) {
      const crashed = page.waitForEvent('crash')
      void (await page.context().newCDPSession(page)).send('Page.crash').catch(() => 'it dies before it answers')
      await crashed
    },
    /** The clocks of the servers and of the page jump to a moment. */
    async skipTo(moment: number, page: Page) {
      lead = moment - Date.now()
      await page.evaluate(moveClock, lead)
    },
  }
}

function attemptIn({ collection }: Records, examName: string, userId: number) {
  const [exam] = collection('exams').where({ examName })
  const { id } = collection('examUsers').where({ examId: exam!.id, userId })[0]!
  return {
    id,
    examId: exam!.id,
    at: (page: string) => `#/ShadowHome/${page}?examUserId=${id}`,
    kept: () => collection('examUsers').find(id)!,
    answers: () =>
      collection('examQuestions')
        .where({ examUserId: id })
        .map(({ userAnswer }) => userAnswer),
  }
}

/** What a cut network keeps from the learner's pages. */
const services = /universityApi/
const soon = <T>(read: () => T) => expect.poll(read, { timeout: 20_000 })
const paper = (page: Page) => page.locator('.question-card')
const essayOn = (page: Page) => page.locator('textarea').last()
const choose = (page: Page, place: number, option: number) =>
  paper(page).nth(place).locator('.el-radio, .el-checkbox').nth(option).click()
const untilOpen = (page: Page) => page.getByText('剩余时间').waitFor()

/** What the paper shows as answered, as the service writes it. */
const shownOn = async (page: Page) => {
  await untilOpen(page)
  return paper(page).evaluateAll((cards) =>
    cards.map((card) => {
      const letters = [...card.querySelectorAll('label.is-checked')].map(({ textContent }) => textContent!.trim())
      return card.querySelector('textarea')?.value ?? letters.map((text) => text.split('.')[0]).join(',')
    }),
  )
}
/** In seconds. */
async function timeLeft(page: Page) {
  const text = await page.getByText('剩余时间').textContent()
  const counts = [...text!.matchAll(/\d+/g)].map(Number).toReversed()
  const units = [1, 60, 3600, 86_400]
  return counts.reduce((sum, count, place) => sum + count * units[place]!, 0)
}

test('ten blows to the browser and the network during 120 questions cost no answer', async () => {
  const client = await openClient({
    in: 'browser',
    prepare({ collection }) {
      const { courseId } = collection('exams').where({ examName: '曝光一百二十问' })[0]!
      const last = collection('questions').where({ courseId }).at(-1)!
      collection('questions').patch(last.id, { type: 3, stem: '逆光人像怎样测光？', answer: '对脸部点测' })
    },
  })
  const learner = learnerAt(client)
  const attempt = attemptIn(client.records, '曝光一百二十问', learner.userId)
  const expected = Array<string>(120).fill('')
  const cut = (page: Page) => page.route(services, (request) => request.abort())
  const loseAnswer = (page: Page, path: RegExp) =>
    page.route(path, async (request) => {
      await request.fetch()
      await request.abort()
    })

  let done = 0
  async function answerSome(page: Page) {
    for (const place of [done, 60 + done, 118 - done]) {
      await choose(page, place, 0)
      expected[place] = place < 84 ? 'A' : '正确'
    }
    expected[119] += `第${++done}次，`
    await essayOn(page).fill(expected[119]!)
    await page.waitForTimeout(1000)
  }
  const stepOut = async (page: Page) => {
    const { press, pressInBox } = await userOf(page)
    await press('暂时离开')
    await pressInBox('确定')
  }

  const blows: ((page: Page) => Promise<unknown>)[] = [
    async () => {},
    // in the middle of a word
    async (page) => essayOn(page).pressSequentially('…'),
    async (page) => {
      await cut(page)
      await answerSome(page)
    },
    async (page) => {
      await cut(page)
      await stepOut(page)
      await page.getByText('网络连接失败').waitFor()
    },
    async (page) => {
      await loseAnswer(page, /stepOut/)
      await stepOut(page)
      await soon(attempt.answers).toEqual(expected)
      await page.getByText('网络连接失败').waitFor()
      await answerSome(page)
    },
    async (page) => {
      await stepOut(page)
      await page.getByRole('button', { name: '继续考试' }).click()
    },
    // a reload without a network goes on by itself
    async (page) => {
      await cut(page)
      await page.reload()
      await page.getByText('加载失败').waitFor()
      await page.unroute(services)
      await untilOpen(page)
      await answerSome(page)
    },
  ]
  for (const [place, strike] of blows.entries()) {
    const page = await learner.open(attempt.at('filmTestPaper'))
    const shown = await shownOn(page)
    expect(shown.at(-1)!.replace('…', ''), `after ${place} blows`).toBe(expected.at(-1))
    expect(shown.slice(0, -1), `after ${place} blows`).toEqual(expected.slice(0, -1))
    await answerSome(page)
    await strike(page)
    await (place % 3 ? learner.crash(page) : learner.killBrowser())
  }

  // the time is up while the network is away: the fields close, nothing is lost, and then the browser dies too
  const last = await learner.open(attempt.at('filmTestPaper'))
  await untilOpen(last)
  await cut(last)
  await answerSome(last)
  await learner.skipTo(Date.parse(attempt.kept().userStartTime) + 120 * 60_000, last)
  await last.getByText('答题时间已到').waitFor()
  expect(await last.locator('textarea').count()).toBe(0)
  await learner.killBrowser()
  expect(attempt.kept().submitTime).toBe('')
  // the next page hands in; the answer to that gets lost, and the one after it finds that all is done
  const next = await learner.open('#/ShadowHome/filmStudyTest?sty=2', (page) => loseAnswer(page, /exam\/submit/))
  await soon(() => attempt.kept().submitTime).not.toBe('')
  const handedIn = attempt.kept()
  await learner.crash(next)
  const after = await learner.open(attempt.at('filmTestPaper'))
  await after.getByRole('button', { name: '答题回顾' }).waitFor()
  expect(attempt.kept()).toEqual(handedIn)
  expect(attempt.answers()).toEqual(expected)
}, 240_000)

test('a time that ends without a network closes the fields, and the answers arrive when it is back', async () => {
  const client = await openClient({ in: 'browser' })
  const learner = learnerAt(client)
  const attempt = attemptIn(client.records, '两分钟快问快答', learner.userId)
  const page = await learner.open(attempt.at('filmTestPaper'))
  await untilOpen(page)
  await page.route(services, (request) => request.abort())
  await essayOn(page).fill('写到最后一刻')
  await learner.skipTo(Date.parse(attempt.kept().userStartTime) + 120_000, page)
  await page.getByText('答题时间已到').waitFor()
  expect(await page.locator('textarea').count()).toBe(0)
  expect(attempt.kept().submitTime).toBe('')
  await page.unroute(services)
  await page.getByRole('button', { name: '答题回顾' }).waitFor()
  expect(attempt.answers()).toEqual(['', '', '写到最后一刻'])
})

test('a begun exam outlives its browser; once its essays are marked, sheet, ranking and credits agree', async () => {
  const client = await openClient({ as: '店长', in: 'browser', route: '#/examManage' })
  const { records } = client
  const learner = learnerAt(client)
  const attempt = attemptIn(records, '新人上岗考核', learner.userId)
  const page = await learner.open('#/ShadowHome/filmStudyTest?sty=2')
  await page.getByText('新人上岗考核').click()
  await page.getByRole('button', { name: '继续考试' }).click()
  const expected = attempt.answers()
  expect(await shownOn(page)).toEqual(expected)

  const questions = records.collection('examQuestions').where({ examUserId: attempt.id })
  for (const [place, { type, answer }] of questions.entries()) {
    if (expected[place]) continue
    expected[place] = type === 1 ? answer.split('').join(',') : answer
    const options =
      type === 2 ? [['正确', '错误'].indexOf(answer)] : answer.split('').map((key) => key.charCodeAt(0) - 65)
    if (type === 3) await paper(page).nth(place).locator('textarea').fill(answer)
    else for (const option of options) await choose(page, place, option)
  }
  const left = await timeLeft(page)
  await page.waitForTimeout(1000)
  await essayOn(page).press('End')
  await essayOn(page).pressSequentially('…')
  await learner.killBrowser()

  const again = await learner.open(attempt.at('filmTestPaper'))
  expect((await shownOn(again)).map((answer) => answer.replace('…', ''))).toEqual(expected)
  expect(await timeLeft(again)).toBeLessThan(left)
  const user = await userOf(again)
  await user.press('提交试卷')
  await user.pressInBox('确定')
  await again.getByRole('button', { name: '答题回顾' }).waitFor()
  expect(resultOf(records, attempt.kept()).status).toBe(examStates.toMark)

  const { name } = records.collection('clerks').find(learner.userId)!
  const manager = await userOf(client.page)
  await manager.press('查看', manager.rowOf('新人上岗考核'))
  await manager.press('批阅', manager.rowOf(name))
  const points = client.page.getByLabel(/^第\d+题得分$/)
  await points.first().waitFor()
  for (const field of await points.all()) await field.fill('10')
  await manager.press('提交批阅')
  await manager.sees('批阅成功')

  const { status, score } = resultOf(records, attempt.kept())
  expect(status).toBe(examStates.passed)
  await again.reload()
  await user.press('答题回顾')
  await again.getByText(`${score}分`, { exact: true }).waitFor()
  await again.getByText('返回考试详情').click()
  await user.press('查看成绩榜')
  await again.getByRole('row', { name: `${name} ${score}分` }).waitFor()
  const { passCredit } = records.collection('exams').find(attempt.examId)!
  const awards = awardsOf(records, learner.userId).filter(({ type }) => type === awardKinds.exam)
  expect(awards).toContainEqual(expect.objectContaining({ content: '新人上岗考核', credit: passCredit }))
})

test('marks are handed in by the button alone; a marked paper shows what was not chosen, too', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/examManage' })
  const { press, rowOf, dialog } = await userOf(page)
  await press('查看', rowOf('新人上岗考核'))
  await press('批阅', rowOf('待批阅'))
  const paperDialog = dialog()
  const scores = paperDialog.getByLabel(/得分$/)
  await scores.first().waitFor()
  for (const score of await scores.all()) await score.fill('5')
  await scores.last().press('Enter')
  await paperDialog.getByRole('button', { name: '提交批阅' }).click()
  await page.getByRole('dialog', { name: '许佳宁的答卷' }).waitFor({ state: 'hidden' })

  await press('答卷', rowOf('已通过'))
  const options = paper(page).first().locator('.el-radio, .el-checkbox')
  await expect.poll(() => options.filter({ visible: true }).count()).toBeGreaterThan(1)
})
