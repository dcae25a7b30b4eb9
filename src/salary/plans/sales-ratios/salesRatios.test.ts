import { expect, test } from 'vitest'
import { formErrors, press, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { salaryScreens } from '../../routes'

const save = 'achievement/updateAchievementSetting'
const group = (name: string) => document.querySelector(`[aria-label=${name}]`)!

test('each group is checked and saved for itself, by the kind of its income, and keeps what colleagues changed', async () => {
  const { records, sent } = await openScreen(salaryScreens, { route: '/salaryPlan' })
  await press('门市业绩比重')
  const settings = records.collection('splitSettings')
  const [early, recharge] = [1, 4].map((kind) => settings.where({ storeId: 1, type: kind })[0]!)

  await type('主门市比重', '', group('开单业绩'))
  await press('保存')
  await expect.poll(formErrors).toEqual(['请输入主门市比重'])
  expect(sent(save)).toEqual([])

  await type('主门市比重', '70', group('开单业绩'))
  await type('副门市比重', '101', group('开单业绩'))
  await type('主门市比重', '100', group('充值业绩'))
  settings.patch(recharge!.id, { status: 0 })
  await press('保存')
  expect(toasts()).toContain('副门市比重不能大于100')
  expect(sent(save)).toEqual([{ id: recharge!.id, masterRate: '100', slaveRate: recharge!.slaveRate, status: 0 }])

  await type('副门市比重', '30', group('开单业绩'))
  await press('保存')
  await press('保存')
  expect(sent(save)).toHaveLength(2)
  expect(settings.find(early!.id)).toMatchObject({ ...early, masterRate: 70, slaveRate: 30 })
})
