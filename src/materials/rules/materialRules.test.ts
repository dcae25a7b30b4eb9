import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, formErrors, press, pressInBox, rowOf, type } from '@test/page'
import { openScreen } from '@test/screen'
import MaterialRules from './MaterialRules.vue'

test('rules are added, changed and deleted; one for uploads needs no threshold', async () => {
  const { sent } = await openScreen(MaterialRules)
  await press('添加积分规则')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请输入内容', '请选择', '请选择', '请输入内容'])
  await type('规则名称', '海报上传', dialog())
  await choose('素材类别', '海报', dialog())
  await type('奖励积分', '15分', dialog())
  await type('奖励阈值', '3', dialog())
  await choose('奖励类别', '上传奖励', dialog())
  expect(() => field('奖励阈值', dialog())).toThrow()
  await press('保存')
  expect(sent('fodderIntegralRule/add')).toMatchObject([{ total: '15', ruleType: '1', thresholdValue: '3' }])
  expect(cellsOf('海报上传')).toMatchObject({ 素材类别: '海报', 奖励类别: '上传奖励', 奖励积分值: '15' })

  await press('编辑', rowOf('海报上传'))
  await choose('奖励类别', '使用量奖励', dialog())
  await press('保存')
  const rule = { ruleName: '海报上传', fodderType: '2', ruleType: '3', total: '15', thresholdValue: '3' }
  expect(sent('fodderIntegralRule/edit')).toEqual([{ id: expect.any(Number), ...rule }])
  expect(cellsOf('海报上传')).toMatchObject({ 奖励类别: '使用量奖励', 使用次数或浏览次数等: '3' })
  await press('删除', rowOf('海报上传'))
  await pressInBox('确定')
  expect(() => rowOf('海报上传')).toThrow()
})
