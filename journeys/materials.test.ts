import { expect, test } from 'vitest'
import { openClient, sessionOf } from './harness'
import { userOf } from './user'

test('a store offers an article to all; the content team corrects and passes it; another store finds it by its label', async () => {
  const client = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/home',
    beyond: ['material/list data(content(storeId))'],
  })
  const { page, records, user } = client
  const { press, sees, type, field, addPicture, dialog, rowOf, openFromMenu, column } = await userOf(page)
  const text = (name: string) => page.locator('.jodit-wysiwyg').getByText(name)

  await openFromMenu('素材', '文章素材')
  await press('添加文章')
  await addPicture(dialog().getByRole('button', { name: '上传图片' }))
  await type('文章标题', '雨天也能拍外境', dialog())
  await type('内容摘要', '雨伞、雨靴和一块积水，就是最好的布景。', dialog())
  await press('公共素材', dialog())
  await press('选择拍摄攻略', dialog())
  await page.locator('.jodit-wysiwyg').fill('小雨时光线最柔和。')
  await press('保存')
  await sees('操作成功')

  await client.continueAs('平台运营')
  await openFromMenu('素材', '文章素材')
  await press('文章审核')
  await press('通过', rowOf('雨天也能拍外境'))
  await text('小雨时光线最柔和。').waitFor()
  await type('文章标题', '雨天也能拍外景', dialog())
  await press('保存')
  await page.getByText('请输入详情来源').waitFor()
  await type('详细来源', '晨光儿童摄影湖滨店', dialog())
  await press('保存')
  await sees('操作成功')
  await rowOf('雨天也能拍外境').waitFor({ state: 'detached' })

  const [manager] = records.collection('clerks').where({ storeId: 2, isManager: 1 })
  await sessionOf(records, user!.imgServer, manager!).keepIn(page)
  await page.evaluate(() => sessionStorage.clear())
  await page.goto(`${client.host.address}#/articleLibrary`)
  await page.reload()
  await page.getByRole('treeitem', { name: '拍摄攻略' }).click()
  await expect.poll(() => column('文章标题')).not.toContain('七夕限定外景')
  expect(await column('文章标题')).not.toContain('雨天也能拍外景')
  await page.getByRole('button', { name: '下一页' }).click()
  await press('查看', rowOf('雨天也能拍外景'))
  await dialog().getByText('小雨时光线最柔和。').waitFor()
  expect(await field('文章标题', dialog()).inputValue()).toBe('雨天也能拍外景')
})
