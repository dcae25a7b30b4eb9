import { expect, test } from 'vitest'
import { dialog, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import SiteLeadList from './SiteLeadList.vue'

test('a lead is found by phone, its browsing is read, and deleting it leaves the customer', async () => {
  const { records, sent } = await openScreen(SiteLeadList, { as: '前台' })
  const { id, customerId } = records.collection('siteLeads').where({ storeId: 1 })[0]!
  const { mobile } = records.collection('customers').find(customerId)!
  await type('请输入客户电话/微信号', mobile)
  await press('查询')
  expect(sent('getMicroReport').at(-1)).toMatchObject({ keyWords: mobile, pageNumber: 1, sourceCodes: null })

  await press('删除', rowOf(mobile))
  await pressInBox('取消')
  expect(toasts()).toContain('已取消删除')
  await press('动态显示', rowOf(mobile))
  expect(dialog()!.textContent).toContain('收藏了套系:《人气精选套系》,系统分析他的兴趣度为58%')
  await press('删除', rowOf(mobile))
  await pressInBox('确定')
  expect([records.collection('siteLeads').find(id), records.collection('customers').find(customerId)?.id]).toEqual([
    undefined,
    customerId,
  ])
})
