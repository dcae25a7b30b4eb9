import { expect, test } from 'vitest'
import { dialog, press, pressInBox, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import StoreIntroduction from './StoreIntroduction.vue'

async function openBlank() {
  openStudio().records.collection('introductions').removeWhere({ storeId: 1 })
  const studio = await openScreen(StoreIntroduction)
  await press('+ 添加')
  await type('店铺名称', '晨光影像', dialog())
  return { ...studio, introductions: studio.records.collection('introductions') }
}

test('a store gets no second introduction, and a colleague’s stays', async () => {
  const { introductions, accept, sent } = await openBlank()
  accept('introduction/save')
  introductions.insert({ ...introductions.all()[0]!, id: undefined, storeId: 1, storeName: '同事写的' })
  await press('保存')
  expect(toasts().at(-1)).toContain('同事刚添加了门店简介')
  expect(sent('introduction/save')).toEqual([])
  expect(dialog()).toBeTruthy()
})

test('an introduction whose answer got lost is there once', async () => {
  const { introductions, loseAnswer } = await openBlank()
  loseAnswer('introduction/save')
  await press('保存')
  await press('保存')
  await pressInBox('再次保存')
  expect(toasts().at(-1)).toBe('操作成功')
  expect(introductions.where({ storeId: 1 })).toHaveLength(1)
})

test.each([0, 500])('a store without an introduction begins one, also where code %i says so', async (code) => {
  openStudio().answer(/findStoreIntroduction/, { code, msg: '没有数据' })
  const { sent } = await openScreen(StoreIntroduction)
  await press('+ 添加')
  await type('店铺名称', '晨光影像', dialog())
  await press('保存')
  expect(sent('introduction/save')).toMatchObject([{ storeName: '晨光影像' }])
})
