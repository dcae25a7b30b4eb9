import { expect, test } from 'vitest'
import { dialog, field, press, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { marketingScreens } from '../routes'
import { blankForCustomer } from './activityForm'
import { invitationCalls } from './invitationCalls'

const route = '/hupeng'
const title = '呼朋唤友：三人成团送相框'
const toast = () => toasts().at(-1)
const tiers = () => [...document.querySelectorAll('.tier')]

test('a new activity begins with the last one and is another; a good belongs to one tier', async () => {
  const { records, at } = await openScreen(marketingScreens, { route })
  const activities = records.collection('activities')
  const [last] = activities.where({ storeId: 1, shareTitle: title })
  expect(field('门店名称').value).toBe('晨光儿童摄影湖滨店')
  await type('分享标题', '寒假呼朋唤友')
  await press('付费版')
  await press('立即创建')
  expect(toast()).toBe('报名费用大于0')
  await type('报名费用', '0.01')

  await press('添加商品', tiers()[0])
  expect(rowOf('胡桃木相框').textContent).toContain('已添加')
  await press('添加至权益', rowOf('气球礼包'))
  expect(rowOf('气球礼包').textContent).toContain('已添加')
  await press('确定', dialog())
  await press('移除水晶摆台', tiers()[1])
  await press('立即创建')
  await expect.poll(at).toBe('/activityList')

  const made = activities.all().at(-1)!
  const idOf = (name: string) => records.collection('rewardGoods').where({ storeId: 1, name })[0]!.id
  expect(made).toMatchObject({ activityType: 21, shareTitle: '寒假呼朋唤友', activityEtime: last!.activityEtime })
  expect(made.form).toMatchObject({
    payPrice: '0.01',
    bannerInfos: (last!.form.bannerInfos as { bannerUrl: string }[]).map(({ bannerUrl }) => ({ bannerUrl })),
    friendRightsList: [
      { inviterPersonNum: '3', productIds: `${idOf('亲子帆布袋')},${idOf('气球礼包')}` },
      { inviterPersonNum: '5', productIds: String(idOf('胡桃木相框')) },
    ],
  })
  expect(activities.find(last!.id)).toBe(last)
})

test('an edited activity keeps what a colleague changed meanwhile, and a refusal keeps the form', async () => {
  const { records, answer, at, go } = await openScreen(marketingScreens, {
    route: '/activityList',
    // a service may keep more than the editor knows
    beyond: ['friend/activity/activity/: data(unknown)'],
  })
  const activities = records.collection('activities')
  const { id, form } = activities.where({ storeId: 1, shareTitle: title })[0]!
  await press('编辑', rowOf(title))
  expect(at()).toBe(`${route}?id=${id}`)
  await type('分享标题', '成团送相框')
  activities.patch(id, { form: { ...form, storePhone: '13800001111', unknown: 7 } })
  const allow = answer(/saveActivity/, { code: 10, msg: '活动正在审核', data: null })
  await press('立即保存')
  expect(toast()).toBe('活动正在审核')
  await go('/activityList')
  await go(`${route}?id=${id}`)
  expect(field('分享标题').value).toBe('成团送相框')
  allow()
  await press('立即保存')
  expect(activities.find(id)).toMatchObject({
    shareTitle: '成团送相框',
    form: { storePhone: '13800001111', unknown: 7, friendRightsList: form.friendRightsList },
  })
})

test('what a stored activity doesn’t tell isn’t settled by opening it', async () => {
  const { answer } = openStudio()
  answer('record/7', { code: 0, data: { shareTitle: '成团送相框', allowSave: '0' } })
  const { read } = invitationCalls({ record: 'record/', last: '', save: '', blank: blankForCustomer, colour: '' })
  const stored = await read('7')
  expect(stored).toMatchObject({ ok: true, data: { id: 7, shareTitle: '成团送相框', allowSave: 0, rightsUrl: '' } })
  expect(JSON.stringify(stored)).not.toMatch(/isStatistics|payType|activityStatus/)
})

test('who saves an activity that a colleague has deleted is told so', async () => {
  const { answer, sent } = await openScreen(marketingScreens, { route: '/activityList' })
  await press('编辑', rowOf(title))
  await expect.poll(() => field('分享标题').value).toBe(title)
  await type('分享标题', '成团送相框')
  answer(/friend.activity.activity/, { code: 0, data: null })
  await press('立即保存')
  expect([toast(), sent('saveActivity')]).toEqual(['该内容不存在或已删除', []])
})
