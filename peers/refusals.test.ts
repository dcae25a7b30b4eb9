import { expect, test } from 'vitest'
import { askStudio } from '../test/askStudio'
import { roundOf } from './common/orders/records'
import { operatorStoreId } from './common/organisation/records'
import { orderFlowKinds, payMethodType, type Flow } from './common/payments/records'
import { isPicked, selectionOf } from './common/selection/copies'
import { blankUploadRecord } from './common/stages/records'
import { storedSetupOf } from './customers/crmSetup'
import { demoOrder } from './orders/demoOrder'
import { versionOf } from './stages/mediaRows'
import { keyOfMedia } from './stages/photoChanges'

const people = { 店长: 1, 前台: 2, 门市: 4, 摄影师: 6, 选片师: 15, 精修师: 16, 网销: 19, 财务: 21 }
type Who = keyof typeof people
type Studio = ReturnType<typeof askStudio>

const [erp, payment, selection] = ['/erpApi/sorvane', '/erpApi/sorvane/guest/payment', '/erpApi/sorvane/selectedFilm']
const marketing = '/kestrow_open_platform/renren-fast/jia'
const noRight = '没有权限'

/** An order that was sold by others than these people, and its first shooting. */
const orderOf = ({ records }: Studio) => {
  const isOthers = ({ clerkId }: { clerkId: number }) => clerkId !== people.网销 && clerkId !== people.选片师
  const order = records
    .collection('orders')
    .where({ storeId: 1 })
    .find(({ id, orderClerks, seryPrice }) => {
      const [round] = records.collection('rounds').where({ orderId: id, delType: 0 })
      return round?.stages.designer.status === 0 && seryPrice && orderClerks.every(isOthers)
    })!
  records.collection('orders').patch(order.id, { seryPrice: 100_000 })
  return { orderId: order.id, growNum: 1 }
}
/** A flow of the store that nobody has audited yet. */
function flowOf({ records }: Studio, isMeant: (flow: Flow) => unknown) {
  const flow = records.collection('flows').where({ storeId: 1 }).find(isMeant)!
  return records.collection('flows').patch(flow.id, { auditStatus: 0 })!
}
const paymentOf = (studio: Studio, isMeant: (flow: Flow) => unknown = () => true) =>
  flowOf(studio, (flow) => orderFlowKinds[flow.status]?.sign === 1 && isMeant(flow))

/** A round of the store whose stage is done. */
function finishedRound({ records }: Studio, stage: 'beginner' | 'select') {
  const isOwn = ({ orderId }: { orderId: number }) => records.collection('orders').find(orderId)?.storeId === 1
  const rounds = records.collection('rounds').where({ delType: 0 }).filter(isOwn)
  const { orderId, growNum } = rounds.find(({ stages }) => stages[stage].status === 1)!
  return { orderId, growNum }
}

/** What the page keeps from some, with the words of the refusal, and somebody who gets past it. */
const table: [what: string, refused: Who[], why: string, may: Who | undefined, ask: (studio: Studio) => Request][] = [
  [
    'a payment by card is deleted in the list of the card',
    ['前台', '门市'],
    noRight,
    '财务',
    (studio) => [`post ${erp}/membership/deleteMemberRecord`, { flowId: paymentOf(studio, (one) => one.memberId).id }],
  ],
  [
    'a customer is tagged by whoever may not read her phone',
    ['前台'],
    noRight,
    '店长',
    ({ records }) => {
      records.collection('clerks').patch(people.前台, { isRead: 0 })
      records.collection('crmSetups').save({ ...storedSetupOf(records, 1), isMobileHidden: 1 })
      const [customerId, labelId] = (['customers', 'labels'] as const).map(
        (kind) => records.collection(kind).where({ storeId: 1 })[0]!.id,
      )
      return ['post /crmApi/customer/label/save', { customerId, labelId }]
    },
  ],
  [
    'an audited refund is voided',
    ['前台', '财务'],
    '已审核',
    undefined,
    (studio) => {
      const isAlive = ({ orderId }: Flow) => studio.records.collection('rounds').where({ orderId, delType: 0 }).length
      const refund = flowOf(studio, (flow) => flow.status === 17 && !flow.cancelStatus && isAlive(flow))
      studio.records.collection('flows').patch(refund.id, { auditStatus: 1 })
      return [`get ${payment}/refund/cancel/${refund.id}`]
    },
  ],
  [
    'what was paid for service products is changed without them',
    ['前台', '财务'],
    '请在订单收款中修改',
    undefined,
    (studio) => {
      const { id } = paymentOf(studio, ({ status, orderServices }) => status === 7 && orderServices.length)
      return [`post ${payment}/beforePaymentEdit`, { id, collectionTypeId: 7, received: 1, payMethodId: '1001' }]
    },
  ],
  [
    'a recharge was paid in another way',
    ['门市'],
    noRight,
    '前台',
    (studio) => {
      const { records } = studio
      const opening = flowOf(studio, ({ status }) => status === 4)
      const card = records.collection('memberCards').find(opening.memberId)!
      const methods = records.collection('dictEntries').where({ dictType: payMethodType, storeId: 0 })
      const other = methods.find(({ id }) => ![opening.payMethodId, '1092'].includes(String(id)))!
      return [`post ${erp}/membership/update`, { member: { ...card, payMethodId: String(other.id) } }]
    },
  ],
  [
    'a reward is written',
    ['摄影师', '门市', '前台'],
    noRight,
    '财务',
    () => ['post /erpApi/evaluate/addRewardPunishment', {}],
  ],
  [
    'somebody earns more than all of a payment',
    ['前台'],
    '不能大于100%',
    undefined,
    (studio) => [
      `post ${payment}/beforePayment`,
      {
        ...orderOf(studio),
        collectionTypeId: 2,
        received: 1,
        payMethodId: '1001',
        achievements: [{ clerkId: people.前台, rate: 100_000 }],
      },
    ],
  ],
  [
    "a colleague's order is changed",
    ['网销'],
    noRight,
    '前台',
    (studio) => [`post ${erp}/erpOrder/updateOrderInfo`, { order: orderOf(studio) }],
  ],
  [
    "a customer's phone is changed in an order",
    ['选片师'],
    noRight,
    '前台',
    (studio) => {
      const order = orderOf(studio)
      return [
        `post ${erp}/erpOrder/updateCustomerInfo`,
        { order, storeCustomer: { name: '周雅', mobile: '13900000000' } },
      ]
    },
  ],
  [
    'a service is sold at another price',
    ['选片师'],
    noRight,
    '前台',
    ({ records }) => {
      const orders = records.collection('orders').where({ storeId: 1, serviceType: 4 })
      const line = orders.flatMap(({ id: orderId }) => records.collection('orderServices').where({ orderId }))[0]!
      const { orderId, growNum } = line
      return [
        `post ${erp}/erpOrder/updateOrderInfo`,
        {
          order: { orderId },
          orderGrowScenics: [{ growNum, orderScenics: [{}] }],
          orderGrowServices: [{ growNum, orderServices: [{ ...line, productPrice: 1 }] }],
        },
      ]
    },
  ],
  [
    'an order without money goes after a refund',
    ['网销', '选片师'],
    noRight,
    '前台',
    (studio) => [`delete ${erp}/erpOrder/del/${orderOf(studio).orderId}/3`],
  ],
  [
    'a finished selection begins again',
    ['选片师'],
    '需要店长授权',
    undefined,
    (studio) => [`post ${selection}/reSelect`, { ...finishedRound(studio, 'select'), detailIds: [] }],
  ],
  [
    'a finished retouch, and its pay, go to somebody else',
    ['前台'],
    '初修已完成，不能更换人员',
    '店长',
    (studio) => [
      'post /erpApi/arrange/updateOrderArrangeControl',
      { orderArrangeControl: finishedRound(studio, 'beginner'), beginnerClerks: [{ clerkId: people.前台 }] },
    ],
  ],
  [
    'a folder of a finished selection is deleted, with its photos',
    ['选片师'],
    '需要店长授权',
    undefined,
    (studio) => {
      const round = finishedRound(studio, 'select')
      const { id } = studio.records.collection('sceneFolders').insert({ ...round, folderName: '外景' })
      return [`post ${selection}/delSelectedFolder`, { ...round, id }]
    },
  ],
  [
    'photos of a finished selection are deleted beside its window',
    ['选片师'],
    '需要店长授权',
    undefined,
    (studio) => {
      const [photo] = selectionOf(studio.records, finishedRound(studio, 'select')).photos
      const versions = { [keyOfMedia('photos', photo!)]: versionOf(photo!) }
      return [`post ${erp}/picture/deleteImg`, { imgIds: [photo!.id], versions, status: 2 }]
    },
  ],
  [
    'photos of a finished selection go with the ones that they were copied from',
    ['摄影师'],
    '需要店长授权',
    undefined,
    (studio) => {
      const picked = selectionOf(studio.records, finishedRound(studio, 'select')).photos.find(isPicked)!
      const source = studio.records.collection('photos').find(picked.sourceId)!
      const versions = { [keyOfMedia('photos', source)]: versionOf(source) }
      return [`post ${erp}/picture/deleteImg`, { imgIds: [source.id], versions, status: 1, isDeleteSelect: 1 }]
    },
  ],
  [
    'photos are imported once the customer has accepted them',
    ['精修师'],
    '看版已结束',
    '店长',
    (studio) => {
      const round = finishedRound(studio, 'select')
      const { id, stages } = roundOf(studio.records, round)!
      const lookRefiner = { ...stages.lookRefiner, status: 1 }
      studio.records.collection('rounds').patch(id, { stages: { ...stages, lookRefiner } })
      return [`post ${erp}/erpOrder/saveUploadRecord`, { ...round, status: 3, imgNum: 1 }]
    },
  ],
  [
    "somebody else's import is ended as a failure",
    ['店长', '前台'],
    '没有找到导入记录',
    '摄影师',
    (studio) => {
      const task = { ...finishedRound(studio, 'select'), status: 0, storeId: 1, clerkId: people.摄影师, uploadTime: '' }
      const { id } = studio.records.collection('uploadRecords').insert({ ...blankUploadRecord, ...task })
      return [`post ${erp}/erpOrder/updateUploadRecordStatus`, { id, importStatus: 4 }]
    },
  ],
  [
    'photos of another stage are pushed to cloud storage',
    ['精修师', '选片师'],
    noRight,
    '店长',
    (studio) => [
      `post ${erp}/erpOrder/saveUploadRecord`,
      { ...finishedRound(studio, 'select'), status: 0, type: 1, imgNum: 1 },
    ],
  ],
  [
    'customers have seen a design that nobody has made',
    ['店长'],
    '设计还没有完成',
    undefined,
    (studio) => [`post ${erp}/photoControl/updateLookDesignerStatus`, orderOf(studio)],
  ],
  [
    "the store's agreement gets another text",
    ['摄影师', '精修师'],
    noRight,
    '前台',
    () => ['post store/updatePrintInstructions', { type: 1, printInstructions: '新的说明' }],
  ],
  [
    'a sign-up moves to another activity',
    ['前台'],
    noRight,
    '店长',
    ({ records }) => {
      const { id, name, phone, activityId, auditStatus } = records.collection('signUps').where({ storeId: 1 })[0]!
      const activities = records.collection('activities').where({ storeId: 1, deletedAt: '' })
      const other = activities.find((one) => one.id !== activityId)!
      const query = new URLSearchParams({
        name,
        phone,
        id: `${id}`,
        activityId: `${other.id}`,
        auditStatus: `${auditStatus}`,
      })
      return [`get ${marketing}/activity/updateOrderUser?${query}`]
    },
  ],
  [
    'somebody reads who earns from a payment',
    ['门市', '选片师'],
    noRight,
    '财务',
    (studio) => ['post /erpApi/achievement/getAchievementsByFlowId', { flowId: paymentOf(studio).id }],
  ],
  [
    "an activity gives away another store's goods",
    ['店长'],
    '商品不存在',
    undefined,
    ({ records }) => {
      const { form, ...activity } = records.collection('activities').where({ storeId: 1, activityType: 11 }).at(-1)!
      const foreign = records.collection('rewardGoods').where({ storeId: 2 })[0]!.id
      const friendRightsList = [1, 2].map((count) => ({ inviterPersonNum: `${count}`, productIds: `${foreign}` }))
      const sent = { ...activity, ...form, id: undefined, friendRightsList }
      return ['post /kestrow_open_platform/renren-fast/friend/activity/saveActivity', sent]
    },
  ],
  [
    'a group buy pays more for a friend than it costs',
    ['店长'],
    '分享奖励必须小于预付金额',
    undefined,
    ({ records }) => {
      const { form, ...activity } = records.collection('activities').where({ storeId: 1, activityType: 1 }).at(-1)!
      const sent = { ...activity, ...form, id: undefined, sharePrice: '9999' }
      return ['post /kestrow_open_platform/renren-fast/generator/activityinfo/save', sent]
    },
  ],
  [
    'a plan gives 2,000 credits',
    ['店长'],
    '学分应为0到20',
    undefined,
    () => [
      'post /kestrow_open_platform/university/studyplan/addPlanCourse',
      { title: '计划', endTimestamp: Date.now(), credits: 2000 },
    ],
  ],
  [
    'a picture is stored among those that a showcase shows to customers',
    ['前台', '摄影师'],
    noRight,
    '店长',
    () => ['post /groupOrderSystem/cloud/getSignedUrl', { uploadType: 0, fileType: 0 }],
  ],
]
type Request = [request: string, body?: object]

test.each(table)('%s: not by %j', async (_, refused, why, may, request) => {
  const studio = askStudio()
  const [path, body] = request(studio)
  for (const who of refused) expect((await studio.ask(people[who], path, body)).msg).toContain(why)
  if (may) expect((await studio.ask(people[may], path, body)).msg ?? '').not.toContain(why)
})

test('a re-booking tells no phone to staff who may not read them', async () => {
  const { records, ask } = askStudio()
  records.collection('clerks').patch(people.前台, { isRead: 0 })
  const { id, orderNum, customerId } = demoOrder(records, 'reworked')
  const { mobile } = records.collection('customers').find(customerId)!
  const replies = [
    await ask(people.前台, `post ${erp}/photograph/list`, { msg: orderNum }),
    await ask(people.前台, `get ${erp}/photograph/selectOrderMsgByOrderId?orderId=${id}`),
  ]
  expect(JSON.stringify(replies)).toContain('****')
  expect(JSON.stringify(replies)).not.toContain(mobile)
})

test('whoever brings more photos of a finished retouch joins those who are paid for it, until the customer has accepted it', async () => {
  const { records, ask } = askStudio()
  const { id: orderId } = demoOrder(records, 'reworked')
  const round = records.collection('rounds').where({ orderId })[0]!
  const clerks = [{ clerkId: people.店长, clerkName: '周慧敏', storeId: 1 }]
  const refiner = { ...round.stages.refiner, status: 1, finished: '2026-01-01 10:00:00', clerks }
  async function join(isAccepted: boolean) {
    const lookRefiner = { ...round.stages.lookRefiner, status: Number(isAccepted) }
    records.collection('rounds').patch(round.id, { stages: { ...round.stages, refiner, lookRefiner } })
    const result = { orderId, growNum: round.growNum, status: 3, refinerStatus: 1 }
    const refinerClerks = [{ clerkId: people.精修师 }]
    await ask(people.精修师, 'post /erpApi/imgServer/updateOrderArrange', { ...result, refinerClerks })
    return records
      .collection('rounds')
      .find(round.id)!
      .stages.refiner.clerks.map(({ clerkId }) => clerkId)
  }
  expect(await join(true)).toEqual([people.店长])
  expect(await join(false)).toEqual([people.店长, people.精修师])
})

test('a card pays once for each code that its holder reads out, and no code is found by trying', async () => {
  const { records, ask } = askStudio()
  const manager = 22
  const card = records.collection('memberCards').where({ storeId: 2, isDel: 0 })[0]!
  const order = records.collection('orders').where({ storeId: 2 })[0]!
  records.collection('orders').patch(order.id, { seryPrice: 100_000 })
  const pay = () =>
    ask(manager, `post ${payment}/beforePayment`, {
      orderId: order.id,
      growNum: 1,
      collectionTypeId: 2,
      received: 1,
      payMethodId: '1092',
      memberId: card.id,
    })
  const codes = records.collection('textCodes')
  const check = (codeMsg: string) => ask(manager, `post ${erp}/erpOrder/checkCode`, { mobile: card.mobile, codeMsg })
  const send = () => ask(manager, `get ${erp}/erpOrder/openOrderSendSms/${card.mobile}`)
  const sent = () => codes.where({ phone: card.mobile })[0]!.code
  const waitAMinute = () => {
    const { id, expires } = codes.where({ phone: card.mobile })[0]!
    codes.patch(id, { expires: expires - 60_000 })
  }

  expect((await pay()).msg).toContain('短信验证')
  await send()
  const lost = sent()
  for (let guess = 0; guess < 5; guess++) await check('none')
  expect(await check(lost)).toMatchObject({ code: 0 })
  expect((await send()).msg).toContain('一分钟后再获取')
  waitAMinute()
  await send()
  await check(sent())
  expect(await pay()).toMatchObject({ code: 1 })
  expect((await pay()).msg).toContain('短信验证')
})

test('a new password ends the sessions that knew the old one', async () => {
  const { records, ask } = askStudio()
  const { account } = records.collection('clerks').find(people.前台)!
  await ask(people.前台, 'get /storeApi/user/refreshUserInfo')
  records.collection('textCodes').insert({ phone: account, code: '111111', expires: Date.now() + 60_000, misses: 0 })
  const change = { username: account, code: '111111', password: 'another' }
  expect(await ask(people.店长, 'post /storeApi/user/forgetPassword', change)).toMatchObject({ code: 1 })
  expect((await ask(people.前台, 'get /storeApi/user/refreshUserInfo')).msg).toContain('登录已失效')
})

test('whoever only looks after customers finds the orders of one of them, and no others', async () => {
  const { records, ask } = askStudio()
  const inviter = records.collection('clerks').where({ name: '陆小满' })[0]!
  const [order] = records.collection('orders').where({ storeId: 1 })
  const { mobile } = records.collection('customers').find(order!.customerId)!
  const listed = async (query: object) => {
    const { data } = await ask(inviter.id, `post ${erp}/erpOrder/list`, { pageSize: 100, ...query })
    const { content } = (data as { page: { content: { customerMobile: string }[] } }).page
    return [...new Set(content.map(({ customerMobile }) => customerMobile))]
  }
  expect(await listed({ queryParams: mobile })).toEqual([mobile])
  expect(await listed({})).toEqual([])
})

test('whoever may not read phones reads none of an order', async () => {
  const studio = askStudio()
  const { records, ask } = studio
  const order = orderOf(studio)
  const { customerId } = records.collection('orders').find(order.orderId)!
  const before = records.collection('customers').patch(customerId, { spousePhone: '13900004444' })!
  records.collection('clerks').patch(people.门市, { isRead: 0 })
  const paths = `erpOrder/getOrderInfo erpOrder/newPrintOrders selectedFilm/getConfirmInfo guest/payment/getTradeInfo
    guest/payment/getTradeInfo/center`
  for (const path of paths.split(/\s+/)) {
    const answer = JSON.stringify(await ask(people.门市, `post ${erp}/${path}`, order))
    expect([path, /\*{4}/.test(answer), /\D1[3-9]\d{9}\D/.test(answer)]).toEqual([path, true, false])
  }

  const byPhone = { queryParams: before.mobile, pageNumber: 1, pageSize: 6 }
  const found = await ask(people.门市, `post ${erp}/erpOrder/findByPhone`, byPhone)
  const spouseMobile = expect.stringContaining('****') as string
  expect(found.data).toMatchObject({ content: [{ mobile: before.mobile, spouseMobile }] })
})

test('a second account brings its rights into its own store only', async () => {
  const { records, ask } = askStudio()
  const foreign = records.collection('clerks').where({ storeId: operatorStoreId, status: 1 })[0]!
  const account = { username: foreign.account, password: 'demo2026' }
  const { data } = await ask(people.摄影师, 'post /kestrow_open_platform/sorvane/bindMarket', account)
  const { token } = data as { token: string }
  expect(records.collection('sessions').where({ token })[0]).toMatchObject({ storeId: operatorStoreId })
})

test('the log finds by the whole phone also what was done by staff who may not read it', async () => {
  const { records, ask } = askStudio()
  const { id: customerId, mobile } = records.collection('customers').where({ storeId: 1 })[0]!
  records.collection('clerks').patch(people.精修师, { isRead: 0 })
  const entry = { customerId, mobile: '138****0000', moduleId: 8, actionId: 27, content: '导出精修片3张' }
  await ask(people.精修师, `post ${erp}/operLog/insertLog`, entry)
  const { data } = await ask(people.店长, `post ${erp}/operLog/getOperLogList`, { content: mobile, pageSize: 100 })
  expect(JSON.stringify(data)).toContain('导出精修片3张')
})

test('the counts on everybody’s home page tell no more of a customer to whoever has no list of them', async () => {
  const { records, ask } = askStudio()
  const keyWords = records.collection('customers').where({ storeId: 1 })[0]!.mobile
  const count = async (who: Who, query: object) =>
    (await ask(people[who], 'post /crmApi/customer/tab/count', query)).data
  expect(await count('精修师', { keyWords })).toEqual(await count('精修师', {}))
  expect(await count('前台', { keyWords })).not.toEqual(await count('前台', {}))
})
