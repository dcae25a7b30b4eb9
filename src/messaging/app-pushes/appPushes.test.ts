import { expect, onTestFinished, test, vi } from 'vitest'
import { cellsOf, choose, dialog, field, optionsOf, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import AppPushes from './AppPushes.vue'

test('a push that has gone out since the list was loaded isn’t sent a second time', async () => {
  const { records, sent } = await openScreen(AppPushes)
  const pushes = records.collection('appPushes')
  const [planned] = pushes.where({ pushTitle: '周五晚上的线上培训' })
  pushes.patch(planned!.id, { pushTime: '2020-01-01 09:00:00' })
  await press('立即执行', rowOf('周五晚上的线上培训'))
  await pressInBox('确定')
  expect(sent(/push\/trigger/)).toEqual([])
  expect(rowOf('周五晚上的线上培训').textContent).toContain('已推送')
})

test('a push is due when it was meant to be, also where its time comes back as it was sent', async () => {
  const { answer } = openStudio()
  const pushTime = new Date('2026-12-31T20:00:00').toISOString()
  answer('push/list', { code: 1, data: { content: [{ pushId: 1, pushTitle: '跨年', pushTime }], totalElements: 1 } })
  await openScreen(AppPushes)
  expect(cellsOf('跨年').推送时间).toBe('2026-12-31 20:00')
})

async function writePush() {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-20T21:30:00') })
  onTestFinished(() => void vi.useRealTimers())
  const screen = await openScreen(AppPushes)
  await press('添加推送任务')
  await type('推送标题', '明天早会')
  await type('推送内容', '九点开始')
  await choose('推送群体', '全部')
  return screen
}

test('a click on today proposes a moment that is left; once that has passed, nothing goes out unasked', async () => {
  const { page, sent } = await writePush()
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', '2026-12-20 00:00:00')
  await settled()
  expect(field('选择时间').value).toBe('2026-12-20 22:00')
  vi.setSystemTime(new Date('2026-12-20T22:05:00'))
  await press('确定')
  await pressInBox('取消')
  expect(sent('push/save')).toEqual([])
  await press('确定', dialog())
  await pressInBox('确定')
  expect(sent('push/save')).toHaveLength(1)
})

test('of today, a time that is over may be typed, and is asked about', async () => {
  const { sent } = await writePush()
  await type('推送时间', '2026-12-20 09:30')
  await press('确定')
  await pressInBox('确定')
  expect(sent('push/save')).toMatchObject([{ pushTime: new Date('2026-12-20T09:30:00').toISOString() }])
})

test('while nothing can be looked up, no content is taken that was found before', async () => {
  const { cutOff } = openStudio()
  await writePush()
  await choose('推送类型', '线上课程')
  const [first] = await optionsOf('素材名称')
  await type('素材名称', first!)
  expect(await optionsOf('素材名称')).toEqual([first])
  cutOff()
  await type('素材名称', '新人入职')
  await press('确定')
  expect([toasts().at(-1), field('素材名称').value]).toEqual(['没有找到“新人入职”，请重新选择', '新人入职'])
})

test('a push whose day has passed while its dialog stood open isn’t planned', async () => {
  const { sent } = await writePush()
  await type('推送时间', '2026-12-20 23:00')
  vi.setSystemTime(new Date('2026-12-21T08:30:00'))
  await press('确定')
  expect(sent('push/save')).toEqual([])
  expect(toasts()).toContain('推送时间不能早于今天')

  await type('推送时间', '2026-12-21 09:00')
  await press('确定')
  expect(sent('push/save')).toMatchObject([{ pushTime: new Date('2026-12-21T09:00:00').toISOString(), roleId: '-1' }])
  expect(dialog()).toBeUndefined()
})
