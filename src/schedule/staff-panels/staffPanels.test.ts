import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { cellsOf, choose, click, dialog, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { dayAfter, freeDay, morning, unbookedOrder } from '@test/schedule'
import { openScreen, openStudio } from '@test/screen'
import LeavePanel from './LeavePanel.vue'
import { saveLeave } from './staffDays.api'
import StaffSchedule from './StaffSchedule.vue'
import VisitDialog from './VisitDialog.vue'
import { loadVisits } from './visits.api'

const dayOf = (name: string) => rowOf(name).querySelector(`[data-day="${today()}"]`)!
async function chooseForToday(name: string, entry: string) {
  await click(dayOf(name))
  await click([...document.querySelectorAll('.mx-context-menu-item')].findLast((item) => item.textContent === entry))
}

test('a leave of a new type is registered for half a day, and cancelled after a question', async () => {
  const { sent } = await openScreen(LeavePanel, { as: '前台', beyond: ['clerkSchedule/getLeaveTypes data(*)'] })
  await chooseForToday('周慧敏', '请假')
  await press('确定')
  expect(toasts().at(-1)).toBe('请选择请假类型')

  await press('设置')
  const prompt = document.querySelector<HTMLInputElement>('.el-message-box input')!
  prompt.value = '婚假'
  prompt.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await choose('请假类型', '婚假')
  await choose('开始日期上午或下午', '下午', dialog())
  await press('确定')
  expect(sent('saveLeaveRecord')).toMatchObject([{ startType: '1', endType: '1', leaveType: '婚假', storeId: 1 }])
  expect(dayOf('周慧敏').textContent).toBe('婚假(下午)')

  await chooseForToday('周慧敏', '销假')
  await pressInBox('取消')
  expect([toasts().at(-1), sent('cancelLeave')]).toEqual(['已取消', []])
  await chooseForToday('周慧敏', '销假')
  await pressInBox('确定')
  expect(dayOf('周慧敏').textContent).toBe('正常')
})

test.each([
  ['0', '0', true],
  ['0', '1', false],
  ['1', '0', false],
])('beside an afternoon off, a leave from half %s to half %s is taken: %s', async (startType, endType, isTaken) => {
  const { clerkId, leaveStartDate, leaveEndDate, leaveTypeId } = openStudio().records.collection('leaves').all()[0]!
  const leave = { clerkId, leaveStartDate, leaveEndDate, leaveTypeId, startType, endType, leaveReason: '' }
  expect((await saveLeave(leave)).ok).toBe(isTaken)
})

test('where the service keeps no types, a leave has a name of its own; days follow each other from the first', async () => {
  openStudio({ as: '前台' })
  const { sent, close } = await openScreen(LeavePanel)
  await chooseForToday('周慧敏', '请假')
  await type('请假类型', '陪产假', dialog())
  await press('确定')
  expect(sent('saveLeaveRecord')).toMatchObject([{ leaveType: '陪产假' }])
  expect(dayOf('周慧敏').textContent).toBe('陪产假')
  close()
  await openScreen(StaffSchedule, { props: { kind: 'shooting' } })
  expect(dialog()!.textContent).toContain(today())
})

test('two spots of one guest at one time are one appointment of their photographer', async () => {
  const { records } = openStudio()
  const photographerClerks = [{ clerkId: 1, clerkName: '周慧敏', storeId: 1 }]
  for (const { id } of [...unbookedOrder(records).spots(), ...unbookedOrder(records).spots()])
    records.collection('arrangements').patch(id, { photographerStartDate: morning[0], photographerClerks })
  await openScreen(StaffSchedule, { props: { kind: 'shooting' } })
  await type('开始日期', freeDay)
  expect(Object.values(cellsOf('周慧敏')).filter((text) => text === '2')).toHaveLength(2)
})

test('a visit is recorded under the user, and found by its guest', async () => {
  const { records, user } = openStudio()
  const { spots, row } = unbookedOrder(records)
  await openScreen(VisitDialog, { props: { guest: { photoId: spots()[0]!.id } } })
  await type('探棚备注', '想加一套服装')
  await type('探棚时间', `${dayAfter(-1).slice(5)} 15:00`)
  await press('确定')
  const query = { queryParams: row.orderNum, clerkIds: [], startTime: '', endTime: '', pageNumber: 1, pageSize: 5 }
  const visit = { visitRemark: '想加一套服装', clerkName: user.clerkName, visitTime: `${dayAfter(-1)} 15:00:00` }
  expect(await loadVisits(query)).toMatchObject({ data: { orderCount: 1, content: [visit] } })
})
