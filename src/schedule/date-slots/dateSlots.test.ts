import dayjs from 'dayjs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { loadSlots, slotRange } from '@/common/slots'
import { cellsOf, choose, field, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { freeDay } from '@test/schedule'
import { openScreen, openState, openStudio } from '@test/screen'
import { slotsOfDates } from '../weekly-slots/slots.api'
import { useSlotEditor } from '../weekly-slots/useSlotEditor'
import DateSlotsDialog from './DateSlotsDialog.vue'
import { useSlotTable } from './useSlotTable'

const after = (days: number) => dayjs(freeDay).add(days, 'day').format('YYYY-MM-DD')
async function offered(day: string) {
  const result = await loadSlots({ kind: 'shooting', day })
  return result.ok ? result.data.map(slotRange) : []
}

test('looking writes nothing; a row is saved for its date alone, while another stays in edit', async () => {
  const { records } = await openScreen(DateSlotsDialog, { props: { day: freeDay } })
  expect(records.collection('dayControls').where({ date: freeDay })).toEqual([])
  const [first, second] = [rowOf('09:00-10:30'), rowOf('10:30-12:00')]
  for (const row of [first, second]) await press('编辑', row)
  await type('请输入档期数量', '7', first)
  await type('请输入档期数量', '8', second)
  await press('保存', first)
  expect([cellsOf('09:00-10:30').档期数量, field('请输入档期数量').value]).toEqual(['7', '8'])

  await press('删除', rowOf('16:30-18:00'))
  await pressInBox('确定')
  expect(
    records
      .collection('dayControls')
      .where({ date: freeDay })
      .map((slot) => slot.maximumCapacity)
      .toSorted((a, b) => a - b),
  ).toEqual([3, 3, 3, 7])
  expect(await offered(after(7))).toContain('16:30-18:00')
})

test('a day is saved whole, with what only the service knows of its slots', async () => {
  const { answer, sent } = openStudio()
  const slot = (id: number, serviceStartTime: string, serviceEndTime: string) => ({
    id,
    serviceStartTime,
    serviceEndTime,
    maximumCapacity: 2,
    own: `kept ${id}`,
  })
  answer('getControlByDate', { code: 1, data: [slot(1, '09:00', '10:00'), slot(2, '10:00', '11:00')] })
  answer('checkDayControl', { code: 1 })
  const { state: table } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  table.edit(table.rows[0]!)
  table.rows[0]!.edit!.places = 5
  await table.save(table.rows[0]!)
  expect(Object.values(sent('checkDayControl')[0]!)).toMatchObject([
    { own: 'kept 2', serviceTime: '10:00-11:00' },
    { own: 'kept 1', serviceTime: '09:00-10:00', maximumCapacity: 5 },
  ])
})

test('a store that offers no home visits shows its shootings', async () => {
  await openScreen(DateSlotsDialog, { props: { day: freeDay } })
  const kind = () => document.querySelector('.el-radio-button.is-active')?.textContent?.trim()
  await press('爱婴上门档期')
  expect(kind()).toBe('爱婴上门档期')
  await choose('门店', '晨光婚纱摄影城西店')
  await expect.poll(kind).toBe('拍照档期')
})

test('an added row that is begun late in the evening ends before midnight', async () => {
  vi.useFakeTimers({ now: new Date(`${freeDay}T23:20:00`), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { state: table } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  table.add()
  expect(table.rows.at(-1)!.edit!.times).toEqual(['23:20', '23:59'])
})

test('an added row needs a time of its own, and outlasts a refusal', async () => {
  const { state: table, refuse } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  table.add()
  async function saveAs(times: string[]) {
    table.rows.at(-1)!.edit!.times = times
    await table.save(table.rows.at(-1)!)
    await settled()
    return toasts().at(-1)
  }
  expect(await saveAs(['', ''])).toBe('请先选择时间段!')
  expect(await saveAs(['10:30', '09:00'])).toBe('结束时间应晚于开始时间')
  expect(await saveAs(['09:00', '10:30'])).toBe('该时间段已经存在，请选择其他时间段!')
  const allow = refuse('checkDayControl', '服务正忙')
  await saveAs(['19:00', '20:00'])
  await pressInBox('确定')
  allow()
  expect(await saveAs(['19:00', '20:00'])).toBe('保存成功！')
  expect([table.rows.length, (await offered(freeDay)).at(-1)]).toEqual([6, '19:00-20:00'])
})

test('a row is saved beside the slots that a colleague has added, and is asked about where both changed it', async () => {
  const { state: table, records } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  const { state: colleagues } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  const edit = (own: typeof table, times: string[], places: number) => {
    const row = own.rows.find(({ key }) => key === times.join('-'))!
    own.edit(row)
    row.edit!.places = places
    return row
  }
  const row = edit(table, ['09:00', '10:30'], 7)
  colleagues.add()
  colleagues.rows.at(-1)!.edit = { times: ['19:00', '20:00'], places: 5 }
  await colleagues.save(colleagues.rows.at(-1)!)
  await table.save(row)
  expect([table.rows.length, (await offered(freeDay)).at(-1)]).toEqual([6, '19:00-20:00'])

  const again = edit(table, ['09:00', '10:30'], 8)
  await colleagues.reload()
  await colleagues.save(edit(colleagues, ['09:00', '10:30'], 9))
  const saving = table.save(again)
  await pressInBox('保留同事的')
  await saving
  const own = () => records.collection('dayControls').where({ date: freeDay })
  expect(own().find(({ serviceStartTime }) => serviceStartTime === '09:00')!.maximumCapacity).toBe(9)
})

test('an added slot whose answer got lost stands there once', async () => {
  const {
    state: table,
    loseAnswer,
    records,
  } = await openState(() => useSlotTable({ storeId: 1, day: freeDay, kind: 'shooting' }))
  table.add()
  table.rows.at(-1)!.edit = { times: ['19:00', '20:00'], places: 5 }
  loseAnswer('checkDayControl')
  await table.save(table.rows.at(-1)!)
  await settled()
  expect([table.rows.length, table.isEdited]).toEqual([6, false])
  expect(records.collection('dayControls').where({ date: freeDay })).toHaveLength(6)
})

test('a range changes its dates of one weekday, and keeps their last slot', async () => {
  const source = slotsOfDates({ storeId: 1, startDate: freeDay, endDate: after(8) })
  const { state: editor } = await openState(() =>
    useSlotEditor({ source, kind: () => 'shooting', validate: async () => true }),
  )
  const removing = editor.remove(editor.slots.find(({ serviceStartTime }) => serviceStartTime === '16:30')!)
  await settled()
  expect(document.body.textContent).toContain('如有客人约在 16:30-18:00，请先为他们改期。您确定要删除吗？')
  await pressInBox('取消')
  await removing
  editor.slots = editor.slots.slice(0, 1)
  await editor.save()
  await editor.remove(editor.slots[0]!)
  expect(toasts().at(-1)).toContain('至少要保留一个时间点')
  const counts = await Promise.all([0, 1, 7, 14].map(async (days) => (await offered(after(days))).length))
  expect(counts).toEqual([1, 5, 1, 5])
})
