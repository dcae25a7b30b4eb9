import { expect, test, vi } from 'vitest'
import { roundKeyOf } from '@/common/rounds'
import { storedRights } from '@/core/session'
import { orderRowsOf, type StudioOrderRow } from '@test/orders'
import { cellsOf, click, dialog, field, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import ArrangeWork from './ArrangeWork.vue'

/** Two rounds that wait for their first retouch, and one that is designed. */
async function arrange() {
  const studio = openStudio()
  const own = orderRowsOf(studio).filter(({ storeId }) => storeId === 1)
  const [first, second] = own.filter((row) => row.beginner && row.beginnerStatus === '0')
  const rows = [first!, second!, own.find(({ designerStatus }) => designerStatus === '1')!] as const
  const screen = await openScreen(ArrangeWork, { props: { rounds: rows } })
  const now = (row: StudioOrderRow) => orderRowsOf(studio).find(({ arrangeId }) => arrangeId === row.arrangeId)!
  return { ...screen, rows, now }
}

async function pick(label: string, name: string, within: ParentNode) {
  await click(field(label, within))
  await type('搜索', name)
  const picker = field('搜索').closest('.picker')!
  await vi.waitFor(() => expect(picker.querySelector('.result')).not.toBeNull())
  await click(picker.querySelector('.result'))
  await press('确定', picker)
}

test('a change made while the last one is on its way loses neither, and the open work follows', async () => {
  const {
    rows: [row],
    now,
    hold,
  } = await arrange()
  const before = Number(cellsOf('顾南乔')['设计任务'])

  const release = hold('getOrderArrangeInfo')
  await pick('设计师', '顾南乔', rowOf(row.arrangeNum))
  await pick('精修师', '秦书瑶', rowOf(row.arrangeNum))
  await release()
  await press('清空人员', field('初修师', rowOf(row.arrangeNum)).closest('td')!)

  expect(now(row)).toMatchObject({
    beginner: '',
    beginnerDate: row.beginnerDate,
    refiner: '秦书瑶',
    designer: '顾南乔',
  })
  expect(Number(cellsOf('顾南乔')['设计任务'])).toBe(before + 1)
})

test.each([
  ['顾南乔', 'before that is saved', 0],
  ['秦书瑶', 'before that is saved', 0],
  ['顾南乔', 'where its answer gets lost', 1],
])('with 顾南乔 taken away, %s has the work also %s', async (chosen, _, losses) => {
  const {
    rows: [row],
    now,
    hold,
    loseAnswer,
  } = await arrange()
  const line = () => rowOf(row.arrangeNum)
  await pick('设计师', '顾南乔', line())
  const release = hold('updateOrderArrangeControl')
  loseAnswer('updateOrderArrangeControl', losses)
  await press('清空人员', field('设计师', line()).closest('td')!)
  await pick('设计师', chosen, line())
  await release()
  await expect.poll(() => now(row).designer).toBe(chosen)
  expect(toasts().join()).not.toContain('同事')
})

test('a change keeps what a colleague has planned for the same round meanwhile', async () => {
  const {
    rows: [row],
    now,
    records,
  } = await arrange()
  const { stages } = records.collection('rounds').find(row.arrangeId)!
  const refiner = { ...stages.refiner, planned: '2031-01-02 10:00:00' }
  records.collection('rounds').patch(row.arrangeId, { stages: { ...stages, refiner } })
  await pick('设计师', '顾南乔', rowOf(row.arrangeNum))
  expect(now(row)).toMatchObject({ designer: '顾南乔', refinerDate: refiner.planned })
})

test('a refused change stays in its row, is asked about at closing, and can be sent again', async () => {
  const {
    rows: [row, other],
    now,
    refuse,
  } = await arrange()
  const allow = refuse('updateOrderArrangeControl', '服务维护中')
  await pick('设计师', '顾南乔', rowOf(row.arrangeNum))
  expect(toasts().at(-1)).toBe('服务维护中')
  allow()
  await pick('设计师', '秦书瑶', rowOf(other.arrangeNum))
  expect([now(other).designer, field('设计师', rowOf(row.arrangeNum)).value]).toEqual(['秦书瑶', '顾南乔'])

  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await pressInBox('取消')
  await press('重试')
  expect(now(row).designer).toBe('顾南乔')
  expect(dialog()!.textContent).not.toContain('未保存')
})

test('whoever was refused to the user, and is chosen by a colleague, keeps the work when the user gives it up', async () => {
  const {
    rows: [row],
    now,
    refuse,
    records,
  } = await arrange()
  const allow = refuse('updateOrderArrangeControl', '服务维护中')
  await pick('设计师', '顾南乔', rowOf(row.arrangeNum))
  allow()
  const { stages } = records.collection('rounds').find(row.arrangeId)!
  const [clerk] = records.collection('clerks').where({ name: '顾南乔' })
  const designer = { ...stages.designer, clerks: [{ clerkId: clerk!.id, clerkName: '顾南乔', storeId: 1 }] }
  records.collection('rounds').patch(row.arrangeId, { stages: { ...stages, designer } })
  await press('清空人员', field('设计师', rowOf(row.arrangeNum)).closest('td')!)
  expect(now(row).designer).toBe('顾南乔')
})

test('a batch comes after what was refused before it', async () => {
  const {
    rows: [row],
    now,
    refuse,
  } = await arrange()
  const allow = refuse('updateOrderArrangeControl', '服务维护中')
  await pick('设计师', '顾南乔', rowOf(row.arrangeNum))
  await pick('精修师', '顾南乔', rowOf(row.arrangeNum))
  allow()
  await tick(row.arrangeNum)
  await press('安排')
  await pick('设计师', '秦书瑶', dialog()!)
  await press('确定', dialog())
  expect(now(row)).toMatchObject({ designer: '秦书瑶', refiner: '顾南乔' })
  expect(field('设计师', rowOf(row.arrangeNum)).value).toBe('秦书瑶')
})

test('a batch changes only what was filled in, and takes no finished work from whoever has done it', async () => {
  const { rows, now, sent } = await arrange()
  storedRights.set({ ...storedRights.get(), design_resetStatus: 0 })
  await press('安排')
  expect(toasts()).toEqual(['请选择订单'])

  await tick(rows[0].arrangeNum, rows[2].arrangeNum)
  await press('安排')
  await pick('设计师', '秦书瑶', dialog()!)
  await press('确定', dialog())

  const { designerClerks, arrangeControlParamsList, ...others } = sent('updateOrderArrangeControlList')[0]!
  // whoever has designed the other one is paid for it
  expect([designerClerks, arrangeControlParamsList]).toMatchObject([{ length: 1 }, [roundKeyOf(rows[0])]])
  expect(field('设计师', rowOf(rows[2].arrangeNum)).disabled).toBe(true)
  const untouched = { beginnerClerks: [], sendedClerks: [], lookRefinerClerks: [] }
  expect(others).toEqual({ ...untouched, designerClerksName: '秦书瑶' })
  expect(rows.map((row) => now(row).designer)).toEqual(['秦书瑶', '', rows[2].designer])
  expect(now(rows[0])).toMatchObject({ beginner: rows[0].beginner, beginnerDate: rows[0].beginnerDate })
  expect(field('设计师', rowOf(rows[0].arrangeNum)).value).toBe('秦书瑶')
})

test('plans from before a batch are not offered for a change that would undo it', async () => {
  const { rows, refuse, sent } = await arrange()
  const allow = refuse('getOrderArrangeInfo', '服务维护中')
  await pick('发件师', '顾南乔', rowOf(rows[0].arrangeNum))
  await tick(rows[0].arrangeNum)
  await press('安排')
  await pick('发件师', '秦书瑶', dialog()!)
  await press('确定', dialog())
  expect(dialog()!.textContent).not.toContain(rows[0].arrangeNum)
  expect(sent('getOrderByGrowNum')).toEqual([]) // nobody's finished work is at stake

  allow()
  await click(dialog()!.querySelector('.nothing button'))
  expect(field('发件师', rowOf(rows[0].arrangeNum)).value).toBe('秦书瑶')
})
