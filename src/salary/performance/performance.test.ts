import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { wayBack } from '@/core/router/followed'
import { storedRights } from '@/core/session'
import { choose, dialog, field, opens, optionsOf, press, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { salaryScreens } from '../routes'

const open = (route = '/performance') => openScreen(salaryScreens, { route })
const list = 'achievement/getAchievements'

/** A payment of today from which one person earns, and which nobody has audited. */
function paidToday({ records }: Pick<ReturnType<typeof openStudio>, 'records'>) {
  const { collection } = records
  const flow = collection('flows')
    .where({ storeId: 1, auditStatus: 0 })
    .find(({ paymentTime, orderId, achievements, orderServices }) => {
      return orderId && paymentTime.startsWith(today()) && achievements.length === 1 && !orderServices.length
    })!
  return { ...flow, orderNum: collection('orders').find(flow.orderId)!.orderNum }
}

function paidForService({ records }: Pick<ReturnType<typeof openStudio>, 'records'>) {
  const flow = records
    .collection('flows')
    .where({ storeId: 1, auditStatus: 0 })
    .find(({ orderServices, achievements }) => orderServices.length && achievements.length)!
  return { ...flow, orderNum: records.collection('orders').find(flow.orderId)!.orderNum }
}

test('rows, sums and file answer one search, which begins with today and the store’s audit state', async () => {
  const studio = openStudio()
  studio.records.collection('storeSettings').patch(1, { defaultAuditStatus: 0 })
  const { sent } = await open()
  expect(sent(list)).toEqual([
    expect.objectContaining({
      beginPaymentTime: `${today()} 00:00:00`,
      endPaymentTime: `${today()} 23:59:59`,
      timeType: 1,
      auditStatuss: [0],
      storeGroupIds: [1],
      storeIds: [1, 2, 3],
      clerkIds: [],
      deptIds: [],
      pageSize: 10,
    }),
  ])
  await press('近七天')
  await press('更多条件')
  await choose('分配方式', '自动分配')
  await press('查询')
  await choose('分配方式', '手动分配')
  await press('导出列表')
  const searched = sent(list).at(-1)!
  expect(searched).toMatchObject({ beforeDay: 7, achievementType: '0' })
  expect(searched).not.toHaveProperty('beginPaymentTime')
  expect(sent('achievement/getAchievementTotal').at(-1)).toEqual(searched)
  expect(sent('achievement/getClerkAchievementTotal').at(-1)).toEqual(searched)
  expect(sent('achievement/exportAchievements')).toEqual([{ ...searched, columnType: 42 }])
})

test('who sees only themselves asks for nobody else, also after a reset', async () => {
  openStudio()
  storedRights.set({ ...storedRights.get(), performance_seeWhole: 0, performance_seeDepartment: 0 })
  const { sent, user } = await open()
  expect([field('员工').value, field('员工').disabled]).toEqual([user.clerkName, true])
  await press('重置')
  await press('导出列表')
  for (const path of [list, 'achievement/getClerkAchievementTotal', 'achievement/exportAchievements'])
    expect(sent(path).at(-1)).toMatchObject({ clerkIds: [user.clerkId], deptIds: [] })
})

test('methods of payment can be deleted unless every store has them, also where nobody tells whose they are', async () => {
  const studio = openStudio()
  const methods = [
    { id: 1, value: '团购券' },
    { id: 2, value: '现金', storeId: 0 },
  ]
  studio.answer('product/dict/getData', { code: 1, data: methods })
  await open()
  await press('更多条件')
  await optionsOf('收款方式')
  expect(methods.map(({ value }) => document.querySelector(`[aria-label=删除${value}]`) !== null)).toEqual([
    true,
    false,
  ])
})

test('a link finds its order whenever it was paid, once', async () => {
  const studio = openStudio()
  const { orderNum } = paidToday(studio)
  studio.records.collection('storeSettings').patch(1, { defaultAuditStatus: 1 })
  const { sent, go, router } = await open(`/performance?orderNum=${orderNum}`)
  expect(sent(list).at(-1)).toMatchObject({ queryText: orderNum, auditStatuss: [] })
  expect(sent(list).at(-1)).not.toHaveProperty('beginPaymentTime')
  rowOf(orderNum)
  await press('重置')
  await go('/elsewhere')
  await go(wayBack(router, { path: '/performance', query: { orderNum } })) // by its tab
  expect(sent(list).at(-1)).not.toHaveProperty('queryText')
})

test('shares are corrected within their payment; what couldn’t be read isn’t overwritten', async () => {
  const studio = openStudio()
  const flow = paidToday(studio)
  const { records, refuse, sent } = await open()
  const allow = refuse('getAchievementsByFlowId', '业绩服务繁忙')
  await press('修改业绩', rowOf(flow.orderNum))
  await opens('修改业绩')
  expect(toasts()).toContain('业绩服务繁忙')
  await press('确定')
  expect(sent('updateAchievementsByFlowId')).toEqual([])
  allow()
  await press('重新加载')

  await press('分配业绩')
  await opens('100%满额分配')
  await type('业绩金额(元)', String(flow.received + 0.01))
  await press('确定')
  expect(toasts()).toContain('业绩金额不能超过收款金额')
  await type('业绩比例(%)', '30')
  await press('确定')
  const loads = sent(list).length
  await press('确定')
  const result = (flow.received * 0.3).toFixed(2)
  const [{ clerkId, clerkName } = { clerkId: 0, clerkName: '' }] = flow.achievements
  expect(sent('updateAchievementsByFlowId')).toMatchObject([
    {
      flowId: flow.id,
      growNum: '1',
      achievements: [{ clerkId, achievementType: 2, result, achievementInfo: `${clerkName}:${result}` }],
    },
  ])
  expect(records.collection('flows').find(flow.id)!.achievements).toMatchObject([{ clerkId, rate: 30 }])
  expect(sent(list)).toHaveLength(loads + 2) // once before, to see whether it was audited
  expect(rowOf(flow.orderNum).textContent).toContain('手动分配')
})

test('shares can be corrected until an auditor has looked at the payment, also where it has no state at all', async () => {
  const { answer } = openStudio()
  const row = { flowId: 1, collectionType: '从未审核', received: 100 }
  const content = [row, { ...row, flowId: 2, collectionType: '已经审核', auditStatus: 1 }]
  answer(list, { code: 1, data: { page: { content, totalElements: 2 } } })
  await open()
  const offers = content.map(({ collectionType }) => rowOf(collectionType).textContent!.includes('修改业绩'))
  expect(offers).toEqual([true, false])
})

test('services are shared one by one; what a colleague has changed meanwhile stays', async () => {
  const studio = openStudio()
  const { collection } = studio.records
  const flow = paidForService(studio)
  const { sent } = await open(`/performance?orderNum=${flow.orderNum}`)
  const edit = async () => {
    await press('修改业绩', rowOf('服务收款'))
    await opens('修改业绩')
  }
  const rates = () =>
    collection('flows')
      .find(flow.id)!
      .achievements.map(({ rate, serviceId }) => [serviceId, rate])
  const [{ serviceId, received } = { serviceId: 0, received: 0 }] = flow.orderServices
  const path = 'updateAchievementsByFlowId/service'
  await edit()
  await press('分配业绩')
  await opens('100%满额分配')
  await press('平均分配')
  await press('确定')
  await press('确定')
  expect(sent(path)).toMatchObject([
    { flowId: flow.id, tDravelAchievementServiceParamVoList: [{ serviceId, collectionReceived: received }] },
  ])
  expect(rates()).toEqual(flow.achievements.map(() => [serviceId, 50]))

  await edit()
  const theirs = collection('flows')
    .find(flow.id)!
    .achievements.map((share) => ({ ...share, rate: 20 }))
  collection('flows').patch(flow.id, { achievements: theirs })
  await press('确定')
  expect(sent(path)).toHaveLength(1)
  expect(rates()).toEqual(theirs.map(() => [serviceId, 20]))
})

test('shares of a payment that is audited meanwhile aren’t sent, however often somebody tries', async () => {
  const studio = openStudio()
  studio.answer('updateAchievementsByFlowId', { code: 1, msg: '保存成功' })
  const flow = paidToday(studio)
  const { records, sent } = await open()
  await press('修改业绩', rowOf(flow.orderNum))
  await opens('修改业绩')
  await press('清空')
  records.collection('flows').patch(flow.id, { auditStatus: 1 })
  await press('确定')
  await press('确定')
  expect([toasts().at(-1), sent('updateAchievementsByFlowId')]).toEqual(['该收款已审核，不能修改业绩', []])
})

test.each(['a payment', 'a payment for services'])(
  '%s that is corrected meanwhile is shared as it is now',
  async (kind) => {
    const studio = openStudio()
    const flows = studio.records.collection('flows')
    const isOfServices = kind !== 'a payment'
    const flow = isOfServices ? paidForService(studio) : paidToday(studio)
    const { sent } = await open(isOfServices ? `/performance?orderNum=${flow.orderNum}` : undefined)
    await press('修改业绩', rowOf(isOfServices ? '服务收款' : flow.orderNum))
    await opens('修改业绩')
    await press('分配业绩')
    await opens('100%满额分配')
    await press('平均分配')
    await press('确定')

    const received = flow.received / 2
    flows.patch(flow.id, {
      received,
      orderServices: flow.orderServices.map((line) => ({ ...line, received })),
      achievements: flow.achievements.map((share) => ({ ...share, achievementAmount: share.achievementAmount / 2 })),
    })
    await press('确定')
    expect(toasts().at(-1)).toContain('有了变动')
    expect(dialog()!.textContent).toContain(received.toFixed(2))
    await press('确定')
    const achievements = flow.achievements.map(() => ({
      amount: received.toFixed(2),
      result: (received / 2).toFixed(2),
    }))
    const services = { tDravelAchievementServiceParamVoList: [{ collectionReceived: received, achievements }] }
    expect(sent(/updateAchievementsByFlowId/)).toMatchObject([isOfServices ? services : { achievements }])
  },
)

test('a share whose origin nobody told goes back as the list shows it: set by hand', async () => {
  const studio = openStudio()
  const share = { clerkId: 1, clerkName: '甲', rate: 50 }
  studio.answer('getAchievementsByFlowId', {
    code: 1,
    data: [
      { ...share, achievementType: 0 },
      { ...share, clerkId: 2 },
    ],
  })
  const flow = paidToday(studio)
  const { sent } = await open()
  await press('修改业绩', rowOf(flow.orderNum))
  await opens('修改业绩')
  await press('确定')
  expect(sent('updateAchievementsByFlowId')).toMatchObject([
    { achievements: [{ achievementType: 0 }, { achievementType: 2 }] },
  ])
})

test('a service that was paid twice at once keeps two lines, each with its own people and part of the money', async () => {
  const { answer, accept, sent } = openStudio()
  const row = { flowId: 1, serviceId: 7, collectionType: '服务收款', received: 300, auditStatus: 0 }
  answer(list, { code: 1, data: { page: { content: [row], totalElements: 1 } } })
  const lines = [
    { clerkId: 1, clerkName: '甲', rate: 100, collectionReceived: 100 },
    { clerkId: 2, clerkName: '乙', rate: 50, collectionReceived: 200 },
  ].map((share) => ({ achievements: [{ ...share, serviceId: 7, serviceName: '跟拍', serviceReceiptPrice: 200 }] }))
  answer('getAchievementsByFlowId/service', { code: 1, data: lines })
  const path = 'updateAchievementsByFlowId/service'
  accept(path)
  await open()
  await press('修改业绩', rowOf('服务收款'))
  await opens('修改业绩')
  await press('确定')
  expect(sent(path)).toMatchObject([
    {
      tDravelAchievementServiceParamVoList: [
        { serviceId: 7, achievements: [{ clerkId: 1, result: '100.00' }] },
        { serviceId: 7, achievements: [{ clerkId: 2, result: '100.00' }] },
      ],
    },
  ])
})
