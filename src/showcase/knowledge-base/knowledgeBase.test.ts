import { expect, test } from 'vitest'
import { wayBack } from '@/core/router/followed'
import { choose, chooseFiles, click, dialog, opens, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import KnowledgeBase from './KnowledgeBase.vue'

const title = '周岁抓周派对布置清单'
const heading = () => document.querySelector('h1')?.textContent
const cards = () => [...document.querySelectorAll('.wall h3')].map(({ textContent }) => textContent)

test('the content team replaces an archive; a text of pictures alone is none', async () => {
  const { records, sent } = openStudio({ as: '平台运营' })
  const plans = records.collection('caseLibrary')
  const { id, content } = plans.where({ title })[0]!
  plans.patch(id, { content: '<p><img src="/a.png"></p>' })
  await openScreen(KnowledgeBase)
  await press('编辑', rowOf(title))
  await press('保存')
  expect(toasts().at(-1)).toBe('请添加内容')
  await press('取消')

  plans.patch(id, { content })
  await press('编辑', rowOf(title))
  const replace = () => click([...dialog()!.querySelectorAll('[title=更换]')].at(-1))
  await replace()
  await chooseFiles('压缩包', new File(['7z'], '方案.7z'))
  expect(toasts().at(-1)).toBe('上传压缩包只能是 Zip/Rar/Rars 格式!')
  await replace()
  await chooseFiles('压缩包', new File(['zip'], '方案.zip', { type: 'application/x-zip-compressed' }))
  await press('设置', dialog())
  await opens('添加标签')
  await type('标签', '抓周', dialog())
  await press('确定')
  await choose('标签', '抓周', dialog())
  await press('保存')
  const label = records.collection('scheduleLabels').where({ scheduleLabel: '抓周' })[0]!
  expect(sent('updateCaseLibrary').at(-1)).toMatchObject({
    zipName: '方案.zip',
    zipLength: 3 / 1024 ** 2,
    zipUrl: expect.stringContaining('/stored/'),
    labelIds: `,2,${label.id},`,
  })
  await press('删除', rowOf(title))
  await pressInBox('确定')
  expect(() => rowOf(title)).toThrow()
})

test('a link opens a plan and counts that; the wall is sorted in three steps', async () => {
  const { records, sent } = openStudio()
  const plan = () => records.collection('caseLibrary').where({ title })[0]!
  const query = { customerId: plan().id }
  const { go, router } = await openScreen(KnowledgeBase, { route: `/knowledgeBase?customerId=${plan().id}` })
  expect([heading(), plan().realBrowserNum]).toEqual([title, 1])
  await press('知识库')
  expect(heading()).toBeUndefined()
  await go('/elsewhere')
  await go(wayBack(router, { path: '/knowledgeBase', query }))
  expect([heading(), plan().realBrowserNum]).toEqual([undefined, 1]) // as it was left

  const sorted = () => sent('caseLibrary/getListB').at(-1)
  const newestFirst = cards()
  await press('浏览量')
  expect(sorted()).toEqual({ sortType: 2, sort: '1' })
  const mostReadFirst = cards()
  await press('浏览量')
  expect(cards()).toEqual(mostReadFirst.toReversed())
  await press('浏览量')
  expect([sorted(), cards()]).toEqual([{}, newestFirst])
})

test('the content team reads a plan that a link names, and finds its list behind it', async () => {
  const { records } = openStudio({ as: '平台运营' })
  const { id } = records.collection('caseLibrary').where({ title })[0]!
  await openScreen(KnowledgeBase, { route: `/knowledgeBase?customerId=${id}` })
  expect(heading()).toBe(title)
  await press('知识库')
  expect(rowOf(title)).toBeTruthy()
})
