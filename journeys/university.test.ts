import { readFileSync, truncateSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { read, utils, write } from '@e965/xlsx'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { dayAfter, today } from '../peers/kernel/days'
import { minutesAgo } from '../peers/kernel/moments'
import { openClient } from './harness'
import { userOf } from './user'

const learner = '林晓棠'
const chunkSize = 5 * 1024 ** 2
/** Of the film, which may be larger: `FILM_CHUNKS=60`. */
const chunkCount = Number(process.env.FILM_CHUNKS ?? 6)

/** The demo's film, so slow that it lasts for minutes, with nothing behind it. */
function makeFilm(path: string) {
  const film = readFileSync('peers/demo-files/film.mp4')
  for (const header of ['mvhd', 'mdhd']) {
    const unitsPerSecond = film.indexOf(header) + 24
    film.writeUInt32BE(film.readUInt32BE(unitsPerSecond) / 40, unitsPerSecond)
  }
  const filling = Buffer.from('....free')
  filling.writeUInt32BE(chunkCount * chunkSize - film.length)
  writeFileSync(path, Buffer.concat([film, filling]))
  truncateSync(path, chunkCount * chunkSize)
  return path
}

type Client = Awaited<ReturnType<typeof openClient>>

/** Somebody at a computer of their own, who goes from screen to screen. */
async function openFor({ openFor: open, host }: Client, role: Parameters<Client['openFor']>[0], at: string) {
  const page = await open(role, at)
  return { ...(await userOf(page)), page, goTo: (route: string) => page.goto(`${host.address}${route}`) }
}
type Person = Awaited<ReturnType<typeof openFor>>

async function chooseFile({ page, press, dialog }: Person, button: string, file: Parameters<Page['setInputFiles']>[1]) {
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(button, dialog())])
  await chooser.setFiles(file)
}

async function uploadFilm(person: Person, film: string) {
  await person.press('添加课程视频', person.rowOf('湖滨店的一天'))
  await chooseFile(person, '选择文件', film)
  await person.press('开始上传')
}

/** The browser dies in the middle of the upload; the next one sends the rest. */
async function addLesson(client: Client) {
  const film = makeFilm(join(client.folder, '交接班_超清.mp4'))
  const dying = await openFor(client, '店长', '#/tullabeeUniversity/course')
  // the second half waits for its turn until then
  await dying.page.evaluate((half) => {
    const { send } = XMLHttpRequest.prototype
    XMLHttpRequest.prototype.send = function (body) {
      if (!(body instanceof FormData && body.has('file') && Number(body.get('chunk')) >= half)) send.call(this, body)
    }
  }, chunkCount / 2)
  await uploadFilm(dying, film)
  const arrived = () => Object.keys(client.records.collection('mediaUploads').all()[0]?.chunkSizes ?? {})
  await expect.poll(arrived).toHaveLength(chunkCount / 2)
  await client.killBrowser()

  const manager = await openFor(client, '店长', '#/tullabeeUniversity/course')
  const { page, press, sees, field, dialog, addPicture } = manager
  let sent = 0
  page.on('request', (request) => void (sent += Number(request.url().endsWith('uploadchunk'))))
  await uploadFilm(manager, film)
  await sees('上传成功')
  expect(sent).toBe(chunkCount / 2)
  expect(await field('课程名称', dialog()).inputValue()).toBe('交接班')
  await addPicture(dialog().getByRole('button', { name: '上传图片' }))
  await press('确定')
  await sees('创建成功')
  return manager
}

async function passLesson(client: Client) {
  const { press, rowOf } = await openFor(client, '平台运营', '#/tullabeeUniversity/courseAuditor')
  await press('通过', rowOf('交接班'))
  await rowOf('交接班').getByText('审核通过').waitFor()
}

async function watchLesson({ page, press, goTo }: Person, { collection }: Client['records']) {
  await page.getByRole('link', { name: '湖滨店的一天' }).click()
  await press('交接班')
  const { id: courseId } = collection('lessons').where({ courseName: '交接班' })[0]!
  const opened = () => collection('playbacks').where({ courseId })[0]
  await expect.poll(opened).toBeTruthy()
  collection('playbacks').patch(opened()!.id, { since: minutesAgo(5) }) // nobody waits for the minutes to pass
  await page.getByLabel('交接班').evaluate(async (video: HTMLVideoElement) => {
    video.muted = true
    await video.play()
    video.currentTime = 125
    await new Promise((done) => video.addEventListener('seeked', done, { once: true }))
    video.pause()
  })
  await goTo('#/ShadowHome/filmHome')
  await page.getByRole('listitem').filter({ hasText: '交接班' }).first().waitFor()
  await goTo('#/ShadowHome/filmHistoryLog')
  await page.getByRole('link', { name: '交接班' }).getByText('学习时间:2分5秒').waitFor()
}

async function expectMinutes({ goTo, press, rowOf, cellsOf, page }: Person) {
  await goTo('#/courseStudyStatistics')
  await press('详情', rowOf('湖滨店的一天'))
  await rowOf(learner).waitFor()
  expect(await cellsOf(learner)).toMatchObject({ '观看时长(分钟)': '2' })
  await page.keyboard.press('Escape')
}

/** A course with the questions that were filled into the template. */
async function addQuestions(manager: Person) {
  const { page, goTo, press, type, field, flip, sees, rowOf, dialog, addPicture } = manager
  await goTo('#/tullabeeUniversity/course')
  await press('添加课程大标题')
  await type('课程名称', '新人第一周', dialog())
  await field('课程分类', dialog()).click()
  for (const name of ['新人入职', '本店流程']) await page.getByRole('menuitem', { name }).last().click()
  await addPicture(dialog().getByRole('button', { name: '上传头像图片' }).first())
  await flip(dialog())
  const [template] = await Promise.all([page.waitForEvent('download'), press('下载模板')])
  const book = read(readFileSync(await template.path()))
  const name = book.SheetNames[0]!
  const [titles] = utils.sheet_to_json<string[]>(book.Sheets[name]!, { header: 1 })
  const questions = [
    { 题目类型: '单选题', 题目信息: '几点开门？', 选项A: '九点', 选项B: '十点', 正确答案: 'A', 分数: 60 },
    { 题目类型: '判断题', 题目信息: '服装要先消毒。', 正确答案: '正确', 分数: 40 },
  ]
  book.Sheets[name] = utils.json_to_sheet(questions, { header: titles })
  const buffer = write(book, { type: 'buffer', bookType: 'biff8' }) as Buffer
  await chooseFile(manager, '导入', { name: '题目.xls', mimeType: 'application/vnd.ms-excel', buffer })
  await rowOf('服装要先消毒。').waitFor()
  await press('确定')
  await sees('操作成功')
}

async function setExam({ page, goTo, press, type, tick, sees, rowOf }: Person) {
  await goTo('#/examManage')
  await press('添加考试')
  await type('考试名称', '第一周测验')
  await press('选择试卷')
  await rowOf('新人第一周').click()
  await press('确定')
  // the calendar that opens has fields of the same names
  const period = page.locator('.el-range-input')
  await period.first().fill(`${dayAfter(-1)} 00:00:00`)
  await period.last().fill(`${dayAfter(2)} 00:00:00`)
  await period.last().press('Enter')
  await type('单次限时(分钟)', '10')
  await type('通过分数', '60')
  await press('选择人员')
  await tick(learner)
  await press('确定')
  await press('保存')
  await sees('添加成功')
}

async function takeExam({ page, goTo, press, pressInBox }: Person) {
  await goTo('#/ShadowHome/filmStudyTest?sty=2')
  await page.getByRole('link', { name: '第一周测验' }).click()
  await press('开始考试')
  await press('A. 九点')
  await press('错误')
  await press('提交试卷')
  await pressInBox('确定')
  await press('答题回顾')
  await page.getByText('回答错误！正确答案：正确').waitFor()
  await page.getByText('60分', { exact: true }).waitFor()
}

test('a film outlives its browser, is passed and watched; questions from the template become an exam', async () => {
  const client = await openClient({
    in: 'browser',
    prepare: ({ collection }) => {
      // the learner has been at it for an hour
      const [clerk] = collection('clerks').where({ name: learner })
      collection('learnerDays').upsert({ userId: clerk!.id, day: today() }, { firstTime: minutesAgo(60) })
    },
  })
  const manager = await addLesson(client)
  await passLesson(client)
  const reception = await openFor(client, '前台', '#/ShadowHome/filmShopClass')
  await watchLesson(reception, client.records)
  await expectMinutes(manager)

  await addQuestions(manager)
  await setExam(manager)
  await takeExam(reception)
})
