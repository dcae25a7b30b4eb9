import { expect, test } from 'vitest'
import { press, pressInBox, rowOf, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import AppPushes from './app-pushes/AppPushes.vue'

test('a push that has gone out meanwhile isn’t sent to everybody’s phone again', async () => {
  const { records, sent, answer } = openStudio()
  answer(/push\/trigger/, { code: 1, msg: '成功' })
  await openScreen(AppPushes)
  const pushes = records.collection('appPushes')
  const [push] = pushes.where({ pushTitle: '周五晚上的线上培训' })
  await press('立即执行', rowOf(push!.pushTitle))
  pushes.patch(push!.id, { wasTriggered: true })
  await pressInBox('确定')
  expect([toasts().at(-1), sent(/push\/trigger/)]).toEqual([expect.stringContaining('刚刚有了变动'), []])
  expect(rowOf(push!.pushTitle).textContent).not.toContain('立即执行')
})
