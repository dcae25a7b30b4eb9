import { expect, test } from 'vitest'
import { marketingScreens } from '@/marketing/routes'
import { orderScreens } from '@/orders/routes'
import { paymentScreens } from '@/payments/routes'
import { dialog, field, formErrors, press, rowOf, settled, type } from './page'
import { openScreen, openStudio, type Studio } from './screen'

type Records = Studio['records']

const ofStore = <Kind extends 'orders' | 'memberCards' | 'signUps' | 'activities' | 'otherOrders'>(
  records: Records,
  kind: Kind,
  fields: object = {},
) => records.collection(kind).where({ storeId: 1, ...fields } as object)

/** Opens a form of somebody whose phone is there, with its digits hidden, changes something else and saves. */
const forms: [what: string, correct: (studio: Studio) => Promise<unknown>][] = [
  [
    'an order’s customer',
    async ({ records }) => {
      const { id, customerId } = ofStore(records, 'orders', { seryName: '三次成长记录' })[0]!
      records.collection('customers').patch(customerId, { spouseName: '周川', spousePhone: '13900004444' })
      await openScreen(orderScreens, { route: `/orderDetails?orderId=${id}` })
      await expect.poll(() => document.querySelector('.form-page form'), { timeout: 10_000 }).toBeTruthy()
      await settled()
      await type('客户姓名', '沈小雨')
      await press('保存并下一步')
      await press('保存订单')
      await expect.poll(() => dialog()?.textContent).toContain('保存成功')
      return records.collection('customers').find(customerId)!.name
    },
  ],
  [
    'a member card',
    async ({ records }) => {
      const { id, cardNumber } = ofStore(records, 'memberCards')[0]!
      await openScreen(paymentScreens, { route: '/memberList' })
      await press('编辑', rowOf(cardNumber))
      await expect.poll(() => field('手机号').value).toContain('****')
      await type('姓名', '沈小雨', dialog())
      await press('确定', dialog())
      return records.collection('memberCards').find(id)!.name
    },
  ],
  [
    'a sign-up',
    async ({ records }) => {
      const { id, name } = ofStore(records, 'signUps', { auditStatus: 0 })[0]!
      await openScreen(marketingScreens, { route: '/entryForm' })
      await type('请输入姓名/手机号', name)
      await press('查询')
      await press('修改', rowOf(name))
      await type('姓名', '沈小雨', dialog())
      await press('确定', dialog())
      return records.collection('signUps').find(id)!.name
    },
  ],
  [
    'a preview of photos',
    async ({ records }) => {
      const { id } = ofStore(records, 'activities', { activityType: 10, deletedAt: '' })[0]!
      await openScreen(marketingScreens, { route: `/foresightEdit?activityId=${id}` })
      await expect.poll(() => field('用户手机号').value).toContain('****')
      await type('分享标题', '沈小雨')
      await press('立即保存')
      return records.collection('activities').find(id)!.shareTitle
    },
  ],
]

test.each(forms)('whoever sees only the ends of a phone corrects %s, and sends no stars', async (_, correct) => {
  const studio = openStudio()
  studio.records.collection('clerks').patch(studio.user.clerkId, { isRead: 0 })
  expect(await correct(studio)).toBe('沈小雨')
  const withStars = studio.requests.filter(({ url, text }) => /\d\*{3}/.test(url + text))
  expect(withStars.map(({ path }) => path)).toEqual([])
})

test('who sees only the ends of a phone has to be told the whole one before anybody is blocked', async () => {
  const { records, user } = openStudio()
  const { name, phone } = ofStore(records, 'signUps', { auditStatus: 0 })[0]!
  records.collection('clerks').patch(user.clerkId, { isRead: 0 })
  await openScreen(marketingScreens, { route: '/entryForm' })
  await type('请输入姓名/手机号', name)
  await press('查询')
  await press('加入黑名单', rowOf(name))
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(['请输入完整的手机号'])
  await type(
    '手机号',
    phone.replace(/.$/, (last) => String((Number(last) + 1) % 10)),
    dialog(),
  )
  await expect.poll(formErrors).toEqual(['与该客户的手机号不符'])
  await type('手机号', phone, dialog())
  await press('确定', dialog())
  expect(records.collection('blacklist').where({ name })).toMatchObject([{ phone }])
})
