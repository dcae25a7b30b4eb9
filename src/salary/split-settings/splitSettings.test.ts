import { expect, test } from 'vitest'
import { choose, field, press, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { salaryScreens } from '../routes'

const section = (title: string) => document.querySelector(`[aria-label=${title}]`)!
const saved = 'achievement/updateAchievementSettings'
const open = () => openScreen(salaryScreens, { route: '/splitSettings' })

test('a post earns once in a section; one that is on needs posts, and all are saved with what colleagues changed', async () => {
  const { records, sent, go } = await open()
  const { collection } = records
  const early = section('前期业绩设置')
  await press('添加一个业绩分配岗位', early)
  await press('保存')
  expect(toasts()).toContain('前期业绩设置有数据为空')
  const rows = [...early.querySelectorAll('.post-rate')]
  await choose('选择岗位', '设计师', rows.at(-1)!)
  await choose('选择岗位', '设计师', rows[0]!) // which is taken
  await type('分配比例（%）', '120', rows.at(-1)!)
  await press('保存')
  expect([toasts().at(-1), sent(saved)]).toEqual(['不能大于100', []])
  await type('分配比例（%）', '100', rows.at(-1)!)

  await go('/elsewhere')
  await go('/splitSettings')
  expect(sent(saved)).toEqual([])
  const [late] = collection('splitSettings').where({ storeId: 1, type: 2 })
  collection('splitSettings').patch(late!.id, { settingItems: [{ clerkType: 11, rate: 7 }] })
  await press('保存')
  expect(toasts().at(-1)).toContain('同事刚修改了后期业绩设置')
  const itemsOf = (kind: number) => collection('splitSettings').where({ storeId: 1, type: kind })[0]!.settingItems
  expect(itemsOf(1)).toMatchObject([{ clerkType: 1, rate: 60 }, {}, {}, {}, {}, { clerkType: 13, rate: 100 }])
  expect(itemsOf(2)).toEqual([{ clerkType: 11, rate: 7 }])
  expect((sent(saved)[0] as unknown as { type: number }[]).map((setting) => setting.type)).toEqual([6, 1, 2, 3, 4, 5])
})

test('services have three posts', async () => {
  await open()
  const service = section('服务订单业绩设置')
  await press('添加一个业绩分配岗位', service)
  expect(toasts()).toContain('岗位已全部分配')
  expect(service.querySelectorAll('.post-rate')).toHaveLength(3)
})

test('a refusal leaves everything as it was typed', async () => {
  const { refuse } = await open()
  refuse(saved, '业绩正在结算')
  await type('所属门市比例（%）', '12.5')
  await press('保存')
  expect(toasts()).toContain('业绩正在结算')
  expect(field('所属门市比例（%）').value).toBe('12.5')
})
