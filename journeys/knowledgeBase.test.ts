import { readFile } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('the content team publishes a plan; a store reads it from the home page and takes it away', async () => {
  const client = await openClient({ as: '平台运营', route: '#/knowledgeBase', in: 'browser' })
  const { page } = client
  const user = await userOf(page)
  const title = '元旦亲子跨年夜'
  const plan = () => client.records.collection('caseLibrary').where({ title })[0]!

  await user.press('添加案例')
  const form = user.dialog('添加案例')
  await user.addPicture(form.getByRole('button', { name: '上传头像图片' }))
  await user.type('标题', title)
  await user.choose('标签', '节日活动', form)
  await user.type('浏览量', '200', form)
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    form.getByRole('button', { name: '上传压缩包' }).click(),
  ])
  const archive = Buffer.from('PK\u0003\u0004 as Windows calls it')
  await chooser.setFiles({ name: '跨年方案.zip', mimeType: 'application/x-zip-compressed', buffer: archive })
  await form.getByText('跨年方案.zip').waitFor()
  await form.locator('[contenteditable=true]').fill('十点倒数，十二点合影。')
  await user.press('保存', form)
  await user.rowOf(title).waitFor()

  await client.continueAs('店长')
  await page.getByRole('button', { name: '知道了' }).click()
  await page.getByRole('button', { name: title, exact: true }).click()
  await page.getByRole('heading', { name: title }).waitFor()
  await page.getByText('十点倒数，十二点合影。').waitFor()
  const [download] = await Promise.all([page.waitForEvent('download'), user.press('下载')])
  expect(await readFile(await download.path())).toEqual(archive)

  await page.getByText('知识库', { exact: true }).last().click()
  const card = page.getByRole('listitem').filter({ hasText: title })
  await card.getByText('浏览量:201').waitFor()
  await card.getByText('下载量:1').waitFor()
  expect(plan()).toMatchObject({ realBrowserNum: 1, realDownNum: 1, isShow: 1 })
})
