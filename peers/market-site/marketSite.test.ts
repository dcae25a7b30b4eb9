import { expect, test } from 'vitest'
import { createMarketSite } from '.'
import { signUpStates } from '../../facts/marketing'
import { askStudio } from '../../test/askStudio'
import { auditSignUp } from '../common/marketing/auditSignUp'
import type { Fields } from '../kernel/endpoint'
import { demoActivity, type demoActivities } from '../marketing/activities/seedActivities'

const manager = 1

const sent = (form: Record<string, string>) => ({
  method: 'POST',
  headers: { 'content-type': 'application/x-www-form-urlencoded' },
  body: new URLSearchParams(form).toString(),
})

/** The site with one of the demo's activities, which runs and has these settings. */
function openSite(name: keyof typeof demoActivities, settings: Fields = {}) {
  const { records, services, ask } = askStudio()
  const { collection } = records
  const activity = demoActivity(records, name)
  const change = { activityStime: '2020-01-01 00:00:00', activityEtime: '2099-01-01 00:00:00' }
  collection('activities').patch(activity.id, { ...change, form: { ...activity.form, ...settings } })
  const site = createMarketSite(records, services)
  const send = (path: string, form?: Record<string, string>) => site.request(path, form && sent(form))
  const address = `/activity/${activity.id}`
  const signUp = (phone: string, query = '') => send(address + query, { name: '顾盼', phone })
  const signUpOf = (phone: string) => collection('signUps').where({ activityId: activity.id, phone })[0]!
  return { records, ask, activity, send, address, signUp, signUpOf }
}

test('who signs up a second time gets to their own page by a code for their phone', async () => {
  const { records, send, address, signUp } = openSite('invitation')
  const phone = '13900001000'
  const own = (await signUp(phone)).headers.get('location')!
  const again = await signUp(phone)
  expect(again.status).toBe(200)
  expect(await again.text()).toContain('已经报过名了')
  const wrong = await send(`${address}/mine`, { phone, code: 'x' })
  expect(await wrong.text()).toContain('验证码错误或已过期')
  const { code } = records.collection('textCodes').where({ phone })[0]!
  const proven = await send(`${address}/mine`, { phone, code })
  expect(proven.headers.get('location')).toBe(own)
  expect(await (await send(own.replace('/marketSite', ''))).text()).toContain('顾盼，报名成功')
})

test.each([
  ['flashSale', 'astrictNum', '已经抢完了'],
  ['pictures', 'goodsNum', '礼包已经领完了'],
] as const)('of %s no more are given than there are', async (name, field, text) => {
  const { records, activity, signUp, send, address } = openSite(name)
  const setStock = (stock: number) =>
    records.collection('activities').patch(activity.id, { form: { ...activity.form, [field]: String(stock) } })
  const taken = records.collection('signUps').where({ activityId: activity.id }).length
  setStock(taken + 1)
  expect((await signUp('13900001000')).status).toBe(303)
  expect(await (await signUp('13900001001')).text()).toContain(text)
  setStock(0)
  expect(await (await send(address)).text()).toContain(text)
})

test.each([
  [1, 20],
  [0, undefined],
])('red packets go out while they are switched on: %i', async (isRedPacket, money) => {
  const { signUp, signUpOf } = openSite('groupBuy', { isRedPacket, sharePrice: '20' })
  await signUp('13900001000')
  await signUp('13900001001', `?inviter=${signUpOf('13900001000').id}`)
  expect(signUpOf('13900001001').redPacket?.money).toBe(money)
})

test('the activities of a closed store are gone', async () => {
  const { records, activity, signUp, signUpOf } = openSite('invitation')
  records.collection('stores').patch(activity.storeId, { isDel: 1 })
  expect(await (await signUp('13900001000')).text()).toContain('活动不存在或已下架')
  expect(signUpOf('13900001000')).toBeUndefined()
})

test('a shared activity leads to the store that got it, and its customers are that store’s', async () => {
  const { records, ask, activity, send } = openSite('groupBuy')
  const { collection } = records
  await ask(manager, 'post /kestrow_open_platform/renren-fast/jia/activity/share', {
    storeKinds: [0, 1, 2],
    ids: [activity.id],
  })
  const copy = collection('activities').where({ shareTitle: activity.shareTitle }).at(-1)!
  const store = collection('stores').find(copy.storeId)!
  expect(copy.storeId).not.toBe(activity.storeId)
  expect(copy.form.activityStoreEntities).toEqual([expect.objectContaining({ storeName: store.name })])
  await send(`/activity/${copy.id}?clerk=${manager}`, { name: '顾盼', phone: '13900001000' })
  const [signUp] = collection('signUps').where({ activityId: copy.id })
  expect(signUp).toMatchObject({ storeId: store.id, clerkId: 0 })
  const [customer] = collection('customers').where({ activityOrderId: signUp!.id })
  expect(customer).toMatchObject({ storeId: store.id, exploiterId: 0 })
})

test('what is switched out of the statistics, or struck out, counts on no page', async () => {
  const { records, ask, activity, signUp, signUpOf } = openSite('paidInvitation', { payPrice: '9.9' })
  await signUp('13900001000', `?clerk=${manager}`)
  const path = '/kestrow_open_platform/renren-fast'
  const paid = async () => {
    const query = { activityType: activity.activityType, activityId: activity.id }
    const replies = [
      await ask(manager, `post ${path}/data/recentData`, { ...query, dateType: 0 }),
      await ask(manager, `post ${path}/jia/table/allActivityTableData`, { ...query, searchParams: '13900001000' }),
    ]
    const [board, leads] = replies.map(({ data }) => data as { money?: number; payMoney?: number })
    return [board!.money, leads!.payMoney]
  }
  expect(await paid()).toEqual([9.9, 9.9])
  auditSignUp(records, signUpOf('13900001000'), signUpStates.invalid)
  expect(await paid()).toEqual([0, 0])
  auditSignUp(records, signUpOf('13900001000'), signUpStates.valid)
  await ask(manager, `get ${path}/jia/activity/isStatistics/${activity.id}`)
  expect(await paid()).toEqual([0, 9.9])
})
