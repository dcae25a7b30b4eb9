import { expect, test } from 'vitest'
import { click, dialog, field, formErrors, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import CaseLabels from './CaseLabels.vue'

const title = () => document.querySelector('.labels h2')!.textContent
const labels = () => [...document.querySelectorAll('.labels .el-tag')].map(({ textContent }) => textContent!.trim())
const groups = () => [...document.querySelectorAll('.side-list .name')].map(({ textContent }) => textContent!.trim())

async function enter(label: string, text: string) {
  await type(label, text)
  field(label).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  await settled()
}

test('keeps groups: what is refused stays in the dialog, and after a change the first group is shown', async () => {
  const { refuse, sent } = await openScreen(CaseLabels)
  expect(title()).toBe('年龄（5个标签）')

  await press('创建分组')
  await press('确定')
  await expect.poll(formErrors).toEqual(['分组名称不能为空'])
  await type('请输入分组名称', '道具')
  const allow = refuse('orderLabelClass/add', '分组已满')
  await press('确定')
  expect(toasts()).toContain('分组已满')
  expect(field('请输入分组名称').value).toBe('道具')
  allow()
  await press('确定')
  expect(dialog()).toBeUndefined()
  expect(groups()).toEqual(['年龄', '风格', '场景', '道具'])

  await press('风格')
  await press('+ 添加标签')
  await type('添加标签', '未保存')
  await click(document.querySelector('[title=编辑场景]'))
  await type('请输入分组名称', '地点')
  await press('确定')
  expect(sent('orderLabelClass/edit')).toEqual([{ id: expect.any(Number), labelClassName: '地点' }])
  expect(title()).toBe('年龄（5个标签）')
  expect(document.querySelector('.labels input')).toBeNull()

  await click(document.querySelector('[title=删除地点]'))
  await pressInBox('取消')
  expect(toasts()).toContain('已取消')
  await click(document.querySelector('[title=删除地点]'))
  await pressInBox('确定')
  expect(groups()).toEqual(['年龄', '风格', '道具'])
})

test('adds labels as they are typed, once even if the answer is lost, and deletes them', async () => {
  const { refuse, sent, loseAnswer, records } = openStudio()
  await openScreen(CaseLabels)
  await press('风格')
  await press('+ 添加标签')
  await enter('添加标签', '')
  expect(toasts()).toContain('标签名称不能为空')
  expect(sent('orderLabel/add')).toEqual([])

  const allow = refuse('orderLabel/add', '标签已满')
  await enter('添加标签', ' 半岁 ')
  expect(field('添加标签').value).toBe(' 半岁 ')
  allow()
  loseAnswer('orderLabel/add')
  await enter('添加标签', ' 半岁 ')
  expect(records.collection('caseLabels').where({ labelName: ' 半岁 ' })).toHaveLength(1)
  expect(labels().at(-1)).toBe('半岁')
  expect(title()).toBe('风格（6个标签）')

  await click(document.querySelectorAll('.labels .el-tag__close')[5])
  await pressInBox('确定')
  expect(title()).toBe('风格（5个标签）')
})

test('without groups there is nothing to put a label into', async () => {
  const { sent } = await openScreen(CaseLabels)
  for (const name of ['风格', '年龄', '场景']) {
    await click(document.querySelector(`[title=删除${name}]`))
    await pressInBox('确定')
  }
  expect(title()).toBe('分组名称（0个标签）')
  await press('+ 添加标签')
  await enter('添加标签', '森系')
  expect(toasts()).toContain('请添加分组标签')
  expect(sent('orderLabel/add')).toEqual([])
})
