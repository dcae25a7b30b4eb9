import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a package with a new product: edited, copied, shared, taken off the shelf and found again after a restart', async () => {
  const { page, records, withoutServers } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/productList',
    expectedErrors: /502|ERR_CONNECTION_REFUSED/, // from the reminders during the restart
  })
  const { press, sees, field, choose, addPicture } = await userOf(page)

  await press('产品类目')
  await field('类目名称').fill('满月礼品')
  await press('添加')
  await sees('添加产品类目成功')
  await page.getByRole('treeitem', { name: '满月礼品' }).click()
  await field('类型名称').fill('礼盒')
  await press('添加')
  await sees('添加产品类型成功')
  await press('确定')
  await press('添加产品')
  await field('产品名称').fill('星空礼盒')
  await field('售价').fill('288.5')
  await choose('产品类目', '满月礼品')
  await choose('产品类型', '礼盒')
  await addPicture(page.getByRole('button', { name: '上传头像图片' }))
  await press('确定')
  await sees('添加成功')

  await page.goto(page.url().replace('productList', 'priceManage'))
  await press('+ 创建套系')
  await field('预定金').waitFor() // the list has a field for names too
  await field('套系名称').fill('满月双拍')
  await choose('套系类型', '满月百天')
  await choose('套系标签', '销售套系')
  await field('套系价格').fill('1288')
  await field('预定金').fill('300')
  await choose('有效期', '一年')
  await addPicture(page.getByRole('button', { name: '上传图片' }).first())
  await press('增加次数')
  const addSpot = page.getByRole('button', { name: '添加景点' })
  for (const [place, spot] of ['云朵摇篮', '草坪外景'].entries()) {
    await addSpot.nth(place).click()
    await page.getByRole('row', { name: spot }).getByRole('button', { name: '添加至套系' }).click()
  }
  await press('添加产品')
  await field('请输入产品名称进行搜索').fill('星空')
  await press('查询')
  await page.getByRole('row', { name: '星空礼盒' }).dblclick()
  await press('确定')
  await press('保存')
  await sees('添加成功')

  const names = async () =>
    (await page.locator('.grid-row [data-field=seryName]').allInnerTexts()).map((text) => text.trim())
  async function inRow(name: string, action: string) {
    const actions = page.locator('.grid-row [data-field=actions]').nth((await names()).indexOf(name))
    await actions.getByText(action, { exact: true }).click()
  }
  await expect.poll(names).toContain('满月双拍')
  await inRow('满月双拍', '编辑')
  await expect.poll(() => field('套系价格').inputValue()).toBe('1288')
  await field('套系价格').fill('1388.5')
  await press('保存')
  await sees('修改成功')
  await page.getByText('1388.50').waitFor()

  await inRow('满月双拍', '复制')
  await expect.poll(() => field('套系名称').inputValue()).toBe('满月双拍')
  await field('套系名称').fill('百天双拍')
  await press('保存')
  await sees('添加成功')
  await expect.poll(async () => (await names()).slice(0, 2)).toEqual(['百天双拍', '满月双拍'])

  const ticks = page.locator('.grid-row .tick')
  await ticks.nth(0).click()
  await ticks.nth(1).click()
  await press('套系共享')
  await page.getByRole('button', { name: '移除' }).first().click()
  await choose('共享门店', '晨光婚纱摄影城西店')
  await press('确定')
  await press('确定')
  await page.getByText('成功数量：1').waitFor()
  await press('关闭此对话框')
  const shared = records.collection('packages').where({ storeId: 2, sourceStoreId: 1 })
  expect(shared.map(({ seryName, shootings }) => [seryName, shootings.length])).toEqual([['满月双拍', 2]])

  await inRow('满月双拍', '下架')
  await press('确定')
  await field('模糊查询').fill('双拍')
  await press('查询')
  await withoutServers(async () => {})
  await page.reload()
  await expect.poll(names).toEqual(['百天双拍', '满月双拍'])
  await inRow('满月双拍', '上架')
  await expect.poll(() => page.getByText('上架', { exact: true }).count()).toBe(0)
})
