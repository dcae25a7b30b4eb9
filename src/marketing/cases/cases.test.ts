import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, press, rowOf, type } from '@test/page'
import { openScreen } from '@test/screen'
import BestPractice from './BestPractice.vue'

const stores = () => [...document.querySelectorAll('.case-card strong')].map(({ textContent }) => textContent)

test('the content team publishes a case; stores sort what is shown', async () => {
  const { records, signIn } = await openScreen(BestPractice, { as: '平台运营' })
  const [first, second] = records.collection('bestCases').where({ isShow: 1 })
  await press('编辑', rowOf(second!.storeName))
  await type('活动门店:', '云朵亲子影像', dialog())
  await press('确定')
  expect(cellsOf('云朵亲子影像')).toMatchObject({ 活动分类: expect.any(String) })
  records.collection('bestCases').patch(first!.id, { isShow: 0 })
  signIn('店长')
  await openScreen(BestPractice)
  expect(stores()).toContain('云朵亲子影像')
  expect(stores()).not.toContain(first!.storeName)
  await press('浏览量')
  const views = records
    .collection('bestCases')
    .where({ isShow: 1 })
    .toSorted((one, other) => other.browserNum - one.browserNum)
  expect(stores()).toEqual(views.map(({ storeName }) => storeName))
  await choose('活动类型:', '呼朋唤友')
  await press('查询')
  expect(stores().length).toBeLessThan(views.length)
})
