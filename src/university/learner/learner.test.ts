import { expect, onTestFinished, test, vi } from 'vitest'
import { click, dialog, field, opens, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { studiedTime } from '../durations'
import { universityScreens } from '../routes'

test.each([
  [59, '59秒'],
  [60, '1分'],
  [61, '1分1秒'],
  [3600, '60分0秒'],
  [3661, '1小时1分1秒'],
  [7325, '2小时2分5秒'],
])('%d seconds are %s', (seconds, text) => {
  expect(studiedTime(seconds)).toBe(text)
})

const openPage = (page: string) => openScreen(universityScreens, { route: `/ShadowHome/${page}` })
const pageText = () => document.body.textContent
/** The page's code may still have to load. */
async function shows(text: string) {
  await expect.poll(pageText, { timeout: 20_000 }).toContain(text)
  await settled()
}

test('home shows what a learner has and what colleagues learn; a course opens from the feed', async () => {
  const { at } = await openPage('filmHome')
  await shows('大家都在学')
  expect(pageText()).toMatch(/我的学时[\d.]+.*我的学分\d+.*学习计划\d/)
  await click(document.querySelector('.feed article a'))
  await shows('课程目录')
  expect(at()).toMatch(/filmVideoPlan\?id=\d+&smallId=0/)
})

test('who has learned nothing yet is told so, where the service refuses', async () => {
  const { refuse } = openStudio()
  for (const path of ['findLearningRecord', 'findCreditMonthTotal']) refuse(path, '没有记录')
  const { go } = await openPage('filmHome')
  await shows('学分排行更多暂无数据')
  await shows('我的历史记录更多暂无历史记录')
  await go('/ShadowHome/filmHistoryLog')
  await shows('暂无学习记录~')
  expect(toasts()).toEqual([])
})

test('what a service doesn’t tell of a learner is left open, and a long id keeps its digits', async () => {
  const { answer, requests } = openStudio()
  answer('findCreditMonthTotal', { code: 1, data: { list: [{ userId: 1, userName: '林晓', creditTotal: null }] } })
  answer('studyPlan/list', { code: 1, data: { total: 1, list: [{ id: 1, title: '新人入职', progress: null }] } })
  const { go } = await openPage('filmHome')
  await shows('--分')
  await shows('--%')
  const id = '1234567890123456789'
  await go(`/ShadowHome/filmTestDetails?examUserId=${id}`)
  await expect.poll(() => requests.at(-1)?.url, { timeout: 20_000 }).toContain(id)
})

test('whoever comes to a course without lessons, and can’t be led back, is told', async () => {
  openStudio().answer('find/findById', { code: 1, data: null })
  await openPage('filmVideoPlan')
  await expect.poll(() => document.querySelector('.course-player')?.textContent).toContain('当前课程没有视频')
})

test('the last choice alone decides what courses are listed, on every page', async () => {
  const { sent } = await openPage('filmClass')
  const last = () => sent('universityApi/course/list').at(-1)
  await type('课程名称/上传者', '布光')
  await click(document.querySelector('[aria-label="搜索"]'))
  expect(last()).toEqual({
    keyword: '布光',
    category1: null,
    category2: null,
    belongType: 'A',
    pageNum: 1,
    pageSize: 20,
  })
  await click([...document.querySelectorAll('.chips button')].find((chip) => chip.textContent.includes('摄影')))
  expect(last()).toMatchObject({ category1: expect.any(Number) })
  expect(last()).not.toHaveProperty('keyword')
})

test('a store without courses is invited to upload some', async () => {
  const { records, go } = await openPage('filmClass')
  records.collection('courseCategories').removeWhere({ storeId: 1 })
  await go('/ShadowHome/filmShopClass')
  expect(pageText()).toContain('暂无门店视频，快去上传吧~')
})

test('what could not be loaded is said, and comes with another try', async () => {
  const { cutOff, records, go } = await openPage('filmClass')
  const reconnect = cutOff(/course/)
  await go('/ShadowHome/filmShopClass')
  await shows('加载失败')
  expect(pageText()).not.toContain('暂无门店视频')
  const [lesson] = records.collection('lessons').all()
  await go(`/ShadowHome/filmVideoPlan?id=${lesson!.id}&smallId=0`)
  await shows('加载失败')
  reconnect()
  await press('重新加载')
  await shows('课程目录')
  document.querySelector('video')!.dispatchEvent(new Event('error'))
  await shows('视频无法播放')
})

test('what is left is reported before the next lesson plays, and a pause just once', async () => {
  const { records, sent, go } = await openPage('filmClass')
  const course = records
    .collection('courses')
    .all()
    .find(({ courseName }) => courseName === '一盏灯拍全家福')!
  const lessons = records.collection('lessons').where({ categoryId3: course.id })
  await go(`/ShadowHome/filmVideoPlan?id=${course.id}&smallId=1`)
  const play = (position: number, state: { ended?: boolean; paused?: boolean }) => {
    const film = document.querySelector('video')!
    for (const [name, value] of Object.entries({ currentTime: position, ended: false, paused: false, ...state }))
      Object.defineProperty(film, name, { value, configurable: true })
    return film
  }
  const reports = () => sent('universityApi/course/learning')
  const left = play(75.9, {})
  await press('反光板怎么放')
  for (const late of ['play', 'pause']) left.dispatchEvent(new Event(late))
  expect(reports()).toEqual([{ courseId: lessons[0]!.id, status: 0, lengthTime: 75 }])

  const long = '2026-01-01 09:00:00'
  records.collection('learnerDays').patch(records.collection('learnerDays').all().at(-1)!.id, { firstTime: long })
  records.collection('playbacks').patch(records.collection('playbacks').all().at(-1)!.id, { since: long })
  play(480, { ended: true, paused: true }).dispatchEvent(new Event('pause'))
  await go('/ShadowHome/filmHistoryLog')
  expect(reports().slice(1)).toEqual([{ courseId: lessons[1]!.id, status: 1, lengthTime: 480 }])
  expect(pageText()).toContain('反光板怎么放')
})

test('a comment needs words, is sent without stars too, and once, and waits to be passed', async () => {
  const { loseAnswer } = openStudio()
  const { records, go, at } = await openPage('filmClass')
  const [course] = records.collection('courses').where({ courseName: '一盏灯拍全家福' })
  const page = `/ShadowHome/filmVideoPlan?id=${course!.id}&smallId=1`
  await go(page)
  await press('发表评论/评分')
  expect(toasts().at(-1)).toBe('请输入评论内容~')
  await type('评论内容', '灯位图很有用')
  await press('反光板怎么放')
  expect(field('评论内容').value).toBe('')
  await press('灯位与距离')
  expect(field('评论内容').value).toBe('灯位图很有用')
  const leaving = go('/ShadowHome/filmClass')
  await pressInBox('取消')
  await leaving
  expect(at()).toBe(page)
  await press('发表评论/评分')
  expect(toasts().at(-1)).toBe('评论成功,内容审核通过后展示')
  const comments = () => records.collection('courseComments').all()
  expect(comments().at(-1)).toMatchObject({ score: null, verifyStatus: 0 })

  const count = comments().length
  await type('评论内容', '反光板呢？')
  loseAnswer('add/comment')
  await press('发表评论/评分')
  const again = press('发表评论/评分')
  await pressInBox('取消')
  await again
  expect(comments()).toHaveLength(count + 1)
  expect(field('评论内容').value).toBe('反光板呢？')
})

test("credits, ranks and today's awards tell the same", async () => {
  await openPage('filmLearnRules')
  await shows('学分明细')
  const shown = (label: string) => Number(new RegExp(`([\\d.]+)\\s*${label}`).exec(pageText())?.[1])
  const awards = [...document.querySelectorAll('.data-grid [data-field=credit], [role=gridcell]')]
  const sum = awards.reduce(
    (all, { textContent }) => all + (Number(/^\+([\d.]+)$/.exec(textContent.trim())?.[1]) || 0),
    0,
  )
  expect(sum).toBeGreaterThan(0)
  expect(shown('总学分')).toBe(sum)
  await click(document.querySelector('.figure:last-of-type button'))
  await opens('总榜')
  const places = [...dialog()!.querySelectorAll('.ranking i')].map(({ textContent }) => Number(textContent))
  expect(places.length).toBeGreaterThan(10)
  expect(places).toEqual(places.map((_, place) => place + 1))
  await press('关闭', dialog())
  await press('学分规则')
  expect(pageText()).toContain('每日首次登陆积1分')
})

test('whoever is ranked without an id has no page to go to', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T10:00') }) // nobody is ranked as a month begins
  onTestFinished(() => void vi.useRealTimers())
  openStudio()
  await openPage('filmLearnRules')
  await shows('学分明细')
  const [month, all] = document.querySelectorAll('.figure button')
  for (const [button, title, hasLinks] of [
    [month, '月榜', true],
    [all, '总榜', false],
  ] as const) {
    await click(button)
    await opens(title)
    expect(dialog()!.querySelector('.ranking')!.textContent).toContain('林晓棠')
    expect(dialog()!.querySelector('.ranking a') !== null).toBe(hasLinks)
    await press('关闭', dialog())
  }
})
