import { expect, test } from 'vitest'
import { stageStates } from '../../../facts/orders'
import { appointmentTypes } from '../../../facts/schedule'
import { askStudio } from '../../../test/askStudio'
import { freeDay } from '../../../test/schedule'
import { addRunningSelection } from '../../../test/settling'
import { roundOf } from '../../common/orders/records'
import type { RoleName } from '../../common/organisation/defaultRoles'
import { colleague } from '../../customers/demoPeople'
import { addFlow } from '../../payments/addFlow'

function open() {
  const { records, ask } = askStudio()
  const selection = addRunningSelection(records, '三次成长记录')
  const call = (name: string, body: object, role: RoleName = '选片师') =>
    ask(colleague(records, 1, role).clerkId, `post /erpApi/sorvane/selectedFilm/${name}`, { ...selection.key, ...body })
  return { ...selection, records, call }
}
const counts = { refinerCount: 20, designerCount: 10 }

test('a product that a factory is making stays, and so does all that was named with it', async () => {
  const { records, call, key, products } = open()
  const lines = records.collection('orderProducts')
  const { id, ...made } = products[0]!
  const named = [lines.insert(made).id, id]
  lines.patch(id, { sendedTime: '2026-01-05 10:00:00' })
  const replies = [
    await call('delAddPickProducts', { delDetailIds: named }),
    await call('switchNext', { detailIds: named }),
    await call('upgradeProduct', { order_id: key.orderId, delDetailId: id, productId: 1 }),
  ]
  for (const { msg } of replies) expect(msg).toContain('已发厂家')
  expect(lines.where(key)).toHaveLength(products.length + 1)
})

test('an upgrade takes one piece of several, and the others stay', async () => {
  const { records, call, key, products } = open()
  const lines = records.collection('orderProducts')
  const { id, productName } = lines.patch(products[0]!.id, { productNum: 3 })!
  await call('upgradeProduct', { order_id: key.orderId, delDetailId: id, productId: 1 })
  expect(lines.find(id)).toMatchObject({ productNum: 1, source: '升级', beforeProductName: productName })
  expect(lines.where(key).at(-1)).toMatchObject({ productNum: 2, source: '原始', productName })
})

test('whoever selects notes what is bought on top, also where others take the money', async () => {
  const { records, call } = open()
  const seller = colleague(records, 1, '选片师')
  const [page] = records.collection('menuEntries').where({ url: '/theGuestPayment' })
  records.collection('clerks').patch(seller.clerkId, { withheld: [page!.id] })
  const sale = { receivables: 200, addProduct: '加选10张', payeeClerks: [seller] }
  expect((await call('addPickOrderTrade', sale)).msg).toBe('添加成功')
})

test('no package costs less than what is paid, and none is taken twice', async () => {
  const { records, call } = open()
  const { key, round } = addRunningSelection(records, '百天小月亮')
  const packages = records.collection('packages')
  const change = { ...key, newSeryId: packages.where({ storeId: 1, seryName: '周岁抓周礼' })[0]!.id }
  addFlow(records, { ...key, customerId: round.customerId, storeId: 1, status: 1, collectionTypeId: 1, received: 1000 })
  const replies = []
  for (const seryPrice of [900, 2000, 2000]) {
    packages.patch(change.newSeryId, { seryPrice })
    replies.push((await call('updateSeryProducts', change)).msg)
  }
  expect(replies).toEqual(['套系价格不能低于已收金额，请先退款', '转套成功', '该订单已经是此套系'])
})

test('a look is booked, moved and emptied as one appointment; one that has taken place stays', async () => {
  const { records, call, key } = open()
  const appointments = records.collection('appointments')
  const looks = () => appointments.where({ ...key, type: appointmentTypes.lookRefiner })
  const book = async (clock?: string) => {
    await call('saveSelectInfo', { lookRefinerStartDate: clock && `${freeDay} ${clock}` })
    return looks().map(({ arrangeStartDate }) => arrangeStartDate.slice(11, 16))
  }
  expect([await book('07:00'), await book(), await book('07:30')]).toEqual([['07:00'], [''], ['07:30']])
  appointments.patch(looks()[0]!.id, { status: stageStates.done })
  expect([await book(), await book('07:30'), await book('07:45')]).toEqual([['07:30'], ['07:30'], ['07:30', '07:45']])
})

test('the end takes the right and the counts; saved again, it keeps its time and staff', async () => {
  const { records, call, key } = open()
  const stage = () => roundOf(records, key)!.stages.select
  expect((await call('selectEnd', { ...counts, completeStatus: 1 }, '摄影师')).msg).toContain('没有权限')
  expect((await call('selectEnd', { completeStatus: 1 })).msg).toBe('精修张数不能为空!')
  await call('selectEnd', { ...counts, completeStatus: 2 })
  expect(stage()).toMatchObject({ status: stageStates.running, finished: '' })

  await call('selectEnd', { ...counts, completeStatus: 1 })
  const finished = stage()
  expect(finished).toMatchObject({ status: stageStates.done, clerks: [expect.anything()] })
  await call('selectEnd', { ...counts, completeStatus: 1 }, '前台')
  expect(stage()).toEqual(finished)
})

test('the end gives no share twice, and none again that was taken away', async () => {
  const { records, call, key, round } = open()
  const flows = records.collection('flows')
  const paid = { ...key, customerId: round.customerId, storeId: 1, status: 3, collectionTypeId: 3, received: 100 }
  const [unshared, sold] = [addFlow(records, paid), addFlow(records, paid)]
  const { clerkId, clerkName } = roundOf(records, key)!.stages.select.clerks[0] ?? colleague(records, 1, '选片师')
  const inFull = { id: 1, clerkId, clerkName, rate: 100, amount: 100, achievementAmount: 100, achievementType: 0 }
  flows.patch(sold.id, { achievements: [{ ...inFull, clerkType: '', scenicName: '', isMaster: 1, allocatedAt: '' }] })
  const earned = () =>
    [unshared, sold].map(({ id }) => flows.find(id)!.achievements.map((one) => one.achievementAmount))

  await call('selectEnd', { ...counts, completeStatus: 1 })
  expect(earned()).toEqual([[80], [100]])
  flows.patch(unshared.id, { achievements: [] })
  await call('selectEnd', { ...counts, completeStatus: 1 })
  expect(earned()).toEqual([[], [100]])
})

test('a finished selection that is saved as running has its appointment open again', async () => {
  const { records, call, key } = open()
  const states = []
  for (const completeStatus of [1, 2]) {
    await call('selectEnd', { ...counts, completeStatus })
    states.push(records.collection('appointments').where({ ...key, type: appointmentTypes.select })[0]!.status)
  }
  expect(states).toEqual([stageStates.done, stageStates.waiting])
})
