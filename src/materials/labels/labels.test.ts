import { expect, test } from 'vitest'
import { dialog, formErrors, press, pressInBox, type } from '@test/page'
import { openScreen } from '@test/screen'
import LabelManagement from './LabelManagement.vue'

const level = (name: string) => document.querySelector(`[aria-label=${name}级标签]`)!
const labelsOf = (name: string) =>
  [...level(name).querySelectorAll('.label')].map(({ textContent }) => textContent.trim())

test('labels are added, named anew and deleted along the path that the user takes', async () => {
  const { sent } = await openScreen(LabelManagement)
  expect([...document.querySelectorAll('[role=tab]')].map(({ textContent }) => textContent.trim())).toEqual([
    '企业标签',
    '个人标签',
  ])
  await press('拍摄攻略', level('一'))
  await press('宝宝照', level('二'))
  expect(labelsOf('三')).toEqual(['满月', '百天', '周岁'])

  await press('添加标签', level('三'))
  await press('确定')
  await expect.poll(formErrors).toEqual(['请输入标签名称'])
  await type('标签名称', '一二三四五六七')
  await expect.poll(formErrors).toEqual(['最大长度为6位'])
  await type('标签名称', '两岁')
  await press('确定')
  expect(labelsOf('三')).toEqual(['满月', '百天', '周岁', '两岁'])

  await press('编辑')
  await press('全家福', level('二'))
  await type('标签名称', '大合影', dialog())
  await press('确定')
  expect(sent('label/save').at(-1)).toMatchObject({ labelName: '大合影', labelType: 1, secondClassId: 0 })
  expect(labelsOf('三')).toEqual([])
  await press('删除拍摄攻略')
  await pressInBox('确定')
  expect(labelsOf('一')).toContain('拍摄攻略')
  await press('取消')
  await press('删除大合影')
  await pressInBox('确定')
  expect(labelsOf('二')).toEqual(['宝宝照', '婚纱照'])
  await press('完成')

  await press('个人标签')
  expect(labelsOf('一')).toEqual(['待发布', '晨会分享'])
})

test('the content team keeps the public labels', async () => {
  const { sent } = await openScreen(LabelManagement, { as: '平台运营' })
  expect(labelsOf('一')).toEqual(['行业资讯', '平台公告'])
  expect(sent('getListByParams')).toEqual([{ labelType: 0, firstClassId: 0, secondClassId: 0 }])
})
