import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a package of a wedding store: begun, left, found again, given spots and a new product, and saved', async () => {
  const { page, records } = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/priceManage',
    prepare: ({ collection }) => collection('clerks').patch(1, { storeId: 2 }),
  })
  const { press, sees, field, choose, addPicture } = await userOf(page)
  const upload = page.getByRole('button', { name: '上传图片' })

  await press('+ 创建套系')
  await page.getByText('全家福', { exact: true }).click()
  await field('套系名称').pressSequentially('三代同堂')
  await press('返回')
  await press('+ 创建套系')
  await page.getByText('全家福', { exact: true }).click()
  await expect.poll(() => field('套系名称').inputValue()).toBe('三代同堂')

  await press('添加类型')
  await field('类型名称').fill('家族写真')
  await press('确定')
  await sees('添加成功')
  await choose('套系类型', '家族写真')
  await field('套系价格').fill('1999')
  await field('预定金').fill('2000')
  await press('添加景点')
  for (const spot of ['韩式影棚', '森林草坪']) {
    await page.getByRole('row', { name: spot }).getByRole('button', { name: '添加至套系' }).click()
  }
  await page.keyboard.press('Escape')

  await press('新建产品')
  await field('产品名称').fill('家谱相册')
  await choose('产品类型', '主册')
  await field('产品价格').fill('599')
  await addPicture(upload.last())
  await press('确定')
  await sees('添加成功')
  await press('添加产品')
  await page.getByText('家谱相册').dblclick()
  await press('确定')
  await page.getByRole('dialog', { name: '产品查询' }).waitFor({ state: 'hidden' })
  await page.getByText('家谱相册').click({ button: 'right' })
  await page.getByText('移到森林草坪').click()

  await addPicture(upload.last())
  await press('保存')
  await sees('预定金额不能大于套系金额')
  await field('预定金').fill('500')
  await press('保存')
  await page.getByRole('row', { name: '三代同堂' }).first().waitFor()
  const [saved] = records.collection('packages').where({ seryName: '三代同堂' })
  expect(saved!.shootings).toMatchObject([
    { spots: [{ scenicName: '韩式影棚' }], products: [] },
    { spots: [{ scenicName: '森林草坪' }], products: [{ productName: '家谱相册', productNum: 1 }] },
  ])
})
