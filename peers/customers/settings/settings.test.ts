import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { dayAfter } from '../../kernel/days'
import { addCustomer } from '../addCustomer'

const manager = 1

function studio() {
  const { records, ask } = askStudio()
  const { collection } = records
  const channelId = collection('channels').where({ storeId: 1, channelName: '美团' })[0]!.id
  const shotType = (dictName: string) => collection('crmDicts').where({ storeId: 1, type: 1, dictName })[0]!.id
  const enter = (mobile: string) =>
    ask(manager, 'post /crmApi/customer/save', { mobile, channelId, shotType: shotType('儿童') })
  const customerOf = (mobile: string) => collection('customers').where({ mobile })[0]
  return { records, collection, ask, channelId, shotType, enter, customerOf }
}

test.each([
  ['DEPARTMEMTROTATION', [5, 6, 5]],
  ['FEEDBACKEXPLOITER', [manager, manager, manager]],
  ['NOALLOT', [0, 0, 0]],
])('new customers are allocated by the rule %s', async (allotRule, owners) => {
  const { ask, channelId, enter, customerOf } = studio()
  const byChannel = { ruleType: '3', fromIds: String(channelId), allotRule, allotClerkIds: '5,6' }
  const notInForce = { ruleType: '2', fromIds: String(manager), allotRule: 'DEPARTMEMTROTATION', allotClerkIds: '7' }
  const allotRuleList = [{ processType: 1, setupRuleType: 3, ruleList: [[notInForce], [byChannel]] }]
  await ask(manager, 'post /crmApi/setup/allot/rule/save', { allotRuleList })
  const phones = ['19900000001', '19900000002', '19900000003']
  for (const phone of phones) await enter(phone)
  expect(phones.map((phone) => customerOf(phone)?.netSalesId)).toEqual(owners)
})

test('a blocked phone becomes no customer; a form makes one of any other, once', async () => {
  const { collection, ask, enter, customerOf } = studio()
  const blocked = collection('blacklist').all()[0]!.phone
  expect((await enter(blocked)).msg).toContain('黑名单')
  const { key, channelId } = collection('onlineForms').all()[1]!
  for (const phone of [blocked, '19900000001', '19900000001']) {
    await ask(manager, `post /kestrow_open_platform/crm/goldDataForm/submit/${key}`, {
      entry: { field_1: '小满', field_2: phone },
    })
  }
  expect(customerOf(blocked)).toBeUndefined()
  expect(collection('customers').where({ name: '小满' })).toMatchObject([{ channelId, firstStatusCode: 'FOLLOW' }])
})

test('a growth rule turns the customers whose day has come', async () => {
  const { records, collection, ask, shotType } = studio()
  const [originalType, targetType] = [shotType('孕妇'), shotType('儿童')]
  const customers = [dayAfter(5), dayAfter(6), ''].map((expectedDay) =>
    addCustomer(records, { storeId: 1, shotType: originalType, expectedDay }),
  )
  await ask(manager, 'post /crmApi/stage/grow/rule/save', { originalType, targetType, expectedDays: -5, status: 1 })
  expect(customers.map(({ id }) => collection('customers').find(id)!.shotType)).toEqual([
    targetType,
    originalType,
    originalType,
  ])
})

test("nobody changes the settings without the page, or another store's channel", async () => {
  const { collection, ask } = studio()
  const foreign = collection('channels').where({ storeId: 2 })[0]!
  const answers = [
    await ask(2, 'post /crmApi/setup/save', { kzwxsh: 0 }),
    await ask(manager, 'post /crmApi/channel/save', { id: foreign.id, status: 0 }),
  ]
  expect(answers.map(({ code }) => code)).toEqual([0, 0])
})

test('whoever keeps only the reminders changes nothing else', async () => {
  const { collection, ask } = studio()
  const page = collection('menuEntries').where({ url: '/remindSetting' })[0]!
  const reception = collection('clerks').find(2)!
  collection('clerks').patch(2, { granted: [...reception.granted, page.id] })
  const codes = async (changes: object) => (await ask(2, 'post /crmApi/setup/save', changes)).code
  expect([await codes({ kzbztx: 0 }), await codes({ kzbztx: 0, kzwxsh: 0 })]).toEqual([1, 0])
})

test('a customer joins a class when its period begins, and keeps the class that staff have chosen since', async () => {
  const { records, collection, ask, shotType } = studio()
  const own = { storeId: 1, shotType: shotType('孕妇') }
  const customers = [20, 45, 45].map((days) =>
    addCustomer(records, { ...own, expectedDay: dayAfter(days), intentionDegree: 5 }),
  )
  const degrees = () => customers.map(({ id }) => collection('customers').find(id)!.intentionDegree)
  const [first] = collection('intentions').where({ ...own, intentionDegree: 1 })
  const save = (changePeriod: number) =>
    ask(manager, 'post /crmApi/setup/save', { crmIntentionList: [{ ...first, changePeriod, unit: 1 }] })

  await save(44)
  expect(degrees()).toEqual([5, 5, 5])
  collection('customers').patch(customers[2]!.id, { expectedDay: dayAfter(44) })
  for (const { id } of collection('intentions').where({ storeId: 1 })) {
    collection('intentions').patch(id, { countedOn: dayAfter(-1) })
  }
  await ask(manager, 'get /crmApi/setup/info')
  expect(degrees()).toEqual([5, 5, 1])
  await save(50)
  expect(degrees()).toEqual([5, 1, 1])
})

test("a class's colour is that of its customers in the list once it is shown there", async () => {
  const { collection, ask } = studio()
  await ask(manager, 'post /crmApi/setup/save', { yxdaysdm: '#112233' })
  const grounds = async () => {
    const { data } = await ask(manager, 'post /crmApi/customer/list', { firstStatusCode: 'ALL', pageSize: 1000 })
    const { content } = data as { content: { intentionDegree: number; backdropColor: string | null }[] }
    return new Set(content.flatMap((row) => (row.backdropColor === '#112233' ? row.intentionDegree : [])))
  }
  expect([...(await grounds())]).toEqual([])
  const [ofClass] = collection('crmColors').where({ storeId: 1, useType: 'A' })
  await ask(manager, 'post /crmApi/setup/saveSystemColorList', { crmColorList: [{ id: ofClass!.id, status: 1 }] })
  expect([...(await grounds())]).toEqual([1])
  expect(await ask(manager, 'get /crmApi/setup/info')).toMatchObject({ data: { yxdaysdm: '#112233' } })
})
