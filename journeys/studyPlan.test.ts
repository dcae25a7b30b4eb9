import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { demoAccounts } from '../peers/common/organisation/records'
import { dayAfter } from '../peers/kernel/days'
import type { Records } from '../peers/kernel/records'
import { openClient } from './harness'
import { userOf } from './user'

const course = '一盏灯拍全家福'

/** 前台, who has watched nothing yet. */
function forgetStudies({ collection }: Records) {
  const [clerk] = collection('clerks').where({ account: demoAccounts[1]!.account })
  collection('studies').removeWhere({ userId: clerk!.id })
  return clerk!
}
const watched = ({ collection }: Records, userId: number) => collection('studies').where({ userId })
const untilPlaying = (page: Page, seconds: number) =>
  page.waitForFunction((position) => (document.querySelector('video')?.currentTime ?? 0) > position, seconds)

test('whoever watches the lessons of a plan and passes its exam is paid once for each', async () => {
  const client = await openClient({ as: '店长', in: 'browser', route: '#/tullabeeUniversity/addStudyPlan' })
  const { records, page } = client
  const learner = forgetStudies(records)
  const manager = await userOf(page)
  await manager.type('学习计划名称', '布光上岗')
  await manager.type('学分', '3')
  await manager.choose('课程', course)
  await manager.press('选择人员')
  await manager.tick(learner.name)
  await manager.press('确定')
  await manager.flip(page.locator('.el-form-item', { hasText: '是否选择考试' }))
  await manager.type('单次限时(分钟)', '20')
  await manager.type('通过分数', '60')
  await manager.type('通过学分奖励', '2')
  await manager.type('完成时间', dayAfter(1))
  await manager.press('立即创建')
  await manager.sees('操作成功')

  const own = await client.openFor('前台', '#/ShadowHome/filmStudyTest')
  const user = await userOf(own)
  // the first lesson a second time, too
  for (const [place, task] of ['任务1', '任务2', '任务1'].entries()) {
    await own.goto(`${client.host.address}#/ShadowHome/filmStudyTest`)
    await own.getByText('布光上岗').click()
    await own.getByText(task).click()
    await untilPlaying(own, 0)
    await own.locator('video').evaluate((film: HTMLVideoElement) => (film.playbackRate = 2))
    await own.waitForFunction(() => document.querySelector('video')?.ended)
    const finished = () => watched(records, learner.id).filter(({ finishedTime }) => finishedTime).length
    await expect.poll(finished).toBe(Math.min(place + 1, 2))
  }

  await own.goto(`${client.host.address}#/ShadowHome/filmStudyTest?sty=2`)
  await own.getByText('布光上岗考试').click()
  await user.press('开始考试')
  await own.getByText('越柔').click()
  await user.press('错误')
  await user.press('提交试卷')
  await user.pressInBox('确定')
  await own.getByRole('button', { name: '答题回顾' }).waitFor()

  await own.goto(`${client.host.address}#/ShadowHome/filmLearnRules`)
  const awards = async () => (await user.column('行为')).filter((text) => text?.includes('布光上岗'))
  await expect.poll(awards).toEqual(['布光上岗考试', '[视频学习时长]布光上岗'])
})

test('a window that closes while a film plays tells how far it got', async () => {
  const { page, records } = await openClient({ as: '前台', route: '#/ShadowHome/filmClass' })
  const learner = forgetStudies(records)
  await page.getByText(course).click()
  await untilPlaying(page, 2)
  expect(watched(records, learner.id)).toEqual([])
  await page.close({ runBeforeUnload: true })
  await expect.poll(() => watched(records, learner.id)).toMatchObject([{ seconds: expect.any(Number) }])
  expect(watched(records, learner.id)[0]!.seconds).toBeGreaterThan(1)
})
