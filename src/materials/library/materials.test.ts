import { expect, test } from 'vitest'
import { cellsOf, choose, click, dialog, field, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { materialScreens } from '../routes'

const label = (name: string) =>
  [...document.querySelectorAll('.el-tree-node__content')].find(({ textContent }) => textContent.trim() === name)
const total = () => document.querySelector('.el-pagination__total')!.textContent
const at = (route: string, as: '店长' | '平台运营' = '店长') => openScreen(materialScreens, { route, as })

test('a label shows its articles page by page, until something else is searched for', async () => {
  const { sent } = await at('/articleLibrary')
  const all = total()
  await type('请输入标题', '满月')
  await click(label('拍摄攻略'))
  const { labelId } = sent('material/list').at(-1)!
  expect(labelId).toBeTypeOf('number')
  expect(total()).not.toBe(all)
  await click(document.querySelector('.btn-next'))
  expect(sent('material/list').at(-1)).toEqual({ labelId, type: 1, materialType: 1, pageNumber: 2, pageSize: 10 })
  await press('查询')
  expect(sent('material/list').at(-1)).toEqual({ type: 1, materialType: 1, pageNumber: 1, pageSize: 10 })
  expect(total()).toBe(all)
})

test('an article is taken over from another site, labelled and offered to all', async () => {
  const { sent, refuse } = await at('/articleLibrary')
  await press('添加文章')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请添加文章封面', '请输入标题', '请输入文章摘要', '请选择同步素材'])
  await press('公共素材', dialog())
  await press('获取', dialog())
  expect(toasts().at(-1)).toBe('请输入文章链接')
  await type('请粘贴文章链接', 'https://example.com/light')
  await press('获取', dialog())
  expect(field('文章标题', dialog()).value).toContain('光线')

  await press('选择拍摄攻略', dialog())
  await press('选择宝宝照', dialog())
  await press('宝宝照', dialog())
  const allow = refuse('material/save', '素材库已满')
  await press('保存')
  await pressInBox('确定')
  allow()
  await press('保存')
  const saved = sent('material/save').at(-1)!
  expect(saved).toMatchObject({ isSync: 1, materialType: 1, type: 1, link: 'https://example.com/light' })
  expect(saved.labelIds).toEqual((saved.selectLabelId as { labelId: number }[]).map(({ labelId }) => labelId))
  expect(saved.labelId1).toContainEqual(
    expect.objectContaining({ labelName: '拍摄攻略', isAdd: false, isClose: false }),
  )
  expect(saved).not.toHaveProperty('auditStatus')
  expect(cellsOf('光线比相机更重要')).toMatchObject({ 分享量: '0' })
})

test("another store's material can be read, not changed", async () => {
  openStudio({ beyond: ['material/list data(content(storeId))'] })
  await at('/speakingLibrary')
  expect(rowOf('精修效果您先看').textContent).not.toContain('编辑')
  await press('查看', rowOf('精修效果您先看'))
  expect(field('话术内容', dialog()).disabled).toBe(true)
  expect(dialog()!.textContent).not.toContain('确定')
})

test('a service that doesn’t tell whose its materials are lets the store change them', async () => {
  const { records } = openStudio()
  await at('/speakingLibrary')
  await press('编辑', rowOf('选片不用着急'))
  await type('话术内容', '精修好的三张先发您', dialog())
  await press('保存')
  expect(rowOf('精修好的三张先发您').textContent).toContain('删除')
  expect(records.collection('materials').where({ content: '精修好的三张先发您' })).toHaveLength(1)
})

test('the content team rejects, or corrects and passes', async () => {
  const { sent, records } = await at('/speakingAudit', '平台运营')
  await press('不通过', rowOf('恭喜两位'))
  expect(() => rowOf('恭喜两位')).toThrow()
  await choose('审核状态', '审核未通过')
  await press('查询')
  await press('通过', rowOf('恭喜两位'))
  await type('话术内容', '恭喜！婚期定在几月？', dialog())
  await press('保存')
  expect(sent('material/save')).toEqual([expect.objectContaining({ auditStatus: 1, materialType: 5 })])
  const [passed] = records.collection('materials').where({ content: '恭喜！婚期定在几月？' })
  expect(passed).toMatchObject({ storeId: 2, auditStatus: 1 })
})

test('what a colleague has passed meanwhile stays passed', async () => {
  const { records } = await at('/speakingAudit', '平台运营')
  const materials = records.collection('materials')
  const [offer] = materials.where({ isSync: 1, auditStatus: 0, materialType: 5 })
  materials.patch(offer!.id, { auditStatus: 1 })
  await press('不通过', rowOf(offer!.content))
  expect([toasts().at(-1), materials.find(offer!.id)?.auditStatus]).toEqual([expect.stringContaining('有了变动'), 1])
  expect(() => rowOf(offer!.content)).toThrow()
})

test('an article whose text or verdict changes under the eyes of its auditor is shown anew before it passes', async () => {
  const { records, sent } = await at('/articleAudit', '平台运营')
  const articles = records.collection('materials')
  const [article] = articles.where({ isSync: 1, auditStatus: 0, materialType: 1 })
  await press('通过', rowOf(article!.content))
  articles.patch(article!.id, { summary: '换过的摘要', auditStatus: 2 })
  await press('保存')
  expect([sent('material/save'), toasts().at(-1)]).toEqual([[], expect.stringMatching(/内容摘要.*审核状态.*尚未提交/)])
  expect(field('内容摘要', dialog()).value).toBe('换过的摘要')
  await press('保存')
  expect(articles.find(article!.id)).toMatchObject({ summary: '换过的摘要', auditStatus: 1 })
})

test('whoever may not audit is refused, whatever the page sends', async () => {
  const { records, sent } = openStudio()
  const [offer] = records.collection('materials').where({ isSync: 1, auditStatus: 0, materialType: 5 })
  await at('/speakingAudit')
  expect(sent('findAuditList')).toHaveLength(1)
  expect(document.querySelector('.grid-row')).toBeNull()
  expect(records.collection('materials').find(offer!.id)).toEqual(offer)
})
