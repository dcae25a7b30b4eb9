import { beforeEach, expect, test } from 'vitest'
import { copyOf } from '@/core/helpers/copyOf'
import { cellsOf, choose, click, dialog, field, flip, opens, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { emptyCells, palette, readBlocks, settle } from './blocks'
import SchemeTemplates from './SchemeTemplates.vue'

const [, texts, pictures, collection] = palette.map(copyOf)

/** Not every service lists its templates. */
const beyond = ['photoScheme/templateList data(*)']
beforeEach(() => void openStudio({ beyond, keepsKeys: true }))

test('what is dropped among the blocks becomes one, and only the first collection stays', () => {
  const old = { ...collection!, name: '旧' }
  const { blocks, hadTwoCollections } = settle([texts!.children![0]!, collection!, pictures!, old])
  expect(blocks.map(({ name, children }) => [name, children?.length])).toEqual([
    ['文字模板', 1],
    ['收藏内容', undefined],
    ['图片模板', undefined],
  ])
  expect(hadTwoCollections).toBe(true)
})

test.each([
  [0, 0],
  [1, 1],
  [2, 5],
  [5, 5],
  [6, 6],
  [7, 10],
])('%i pictures take %i cells', (count, cells) => expect(count + emptyCells(count)).toBe(cells))

test('reads what older templates hold, and nothing from what is none', () => {
  const stored = [
    {
      ...pictures,
      value: [
        { name: '', url: '' },
        { name: 'a', url: '/a.jpg' },
      ],
    },
  ]
  expect(readBlocks(JSON.stringify(stored))[0]!.value).toEqual([{ name: 'a', url: '/a.jpg' }])
  for (const broken of ['', '{', '{}', '[null]', undefined]) expect(readBlocks(broken)).toEqual([])
})

const blockNames = () =>
  [...document.querySelectorAll('.edited .block')].map((block) => block.textContent!.replaceAll(/\s/g, ''))

test('makes a template of its blocks, and keeps it in the editor until it is stored', async () => {
  const { sent, refuse, loseAnswer } = await openScreen(SchemeTemplates)
  await press('组件模板')
  await press('摄影师')
  await press('摄影师')
  await press('收藏内容')
  await press('收藏内容')
  expect(toasts()).toContain('收藏内容组件只能添加1个！')
  await click(document.querySelector('.edited .block [title=编辑]'))
  await opens('内容编辑')
  await type('文本1', '主摄影师')
  await press('确定')
  expect(blockNames()).toEqual(['主摄影师', '摄影师', '收藏内容'])

  await press('保存')
  expect(toasts()).toContain('请输入模板名称!')
  await type('模板名称', '一二三四五六七八九十一二三四五六')
  await press('保存')
  expect(toasts()).toContain('模板名称不能超过15个字符!')
  await type('模板名称', '一二三四五六七八九十一二三四五')
  await press('保存')
  expect(toasts()).toContain('请选择服务类型!')
  expect(sent('photoScheme/addTemplate')).toEqual([])
  await choose('服务类型', '儿童摄影')
  const allow = refuse('photoScheme/addTemplate', '模板已满')
  await press('保存')
  expect(toasts()).toContain('模板已满')
  expect(blockNames()).toHaveLength(3)
  allow()
  loseAnswer('photoScheme/addTemplate')
  await press('保存')
  expect(cellsOf('一二三四五六七八九十一二三四五')).toMatchObject({ 创建人: expect.stringMatching(/.+/) })
  expect(document.querySelectorAll('.grid-row')).toHaveLength(5)
})

test('an edit keeps what colleagues have changed; switching, looking and deleting stand in the list', async () => {
  const { records, sent } = await openScreen(SchemeTemplates)
  const template = records.collection('schemeTemplates').where({ templateName: '周岁标准方案' })[0]!
  await press('编辑', rowOf(template.templateName))
  await type('模板名称', '周岁方案')
  records.collection('schemeTemplates').patch(template.id, { status: 0 })
  await press('保存')
  expect(records.collection('schemeTemplates').find(template.id)).toEqual({
    ...template,
    templateName: '周岁方案',
    status: 0,
  })
  await flip(rowOf('周岁方案'))
  expect(sent('setTemplateStatus')).toEqual([{ id: template.id, status: 1 }])
  expect(toasts().at(-1)).toContain('模板：周岁方案 已被启用！')

  await press('预览', rowOf('周岁方案'))
  expect(document.querySelector('.preview')!.textContent).toContain('摄影师')
  expect(document.querySelector('.tools')).toBeNull()
  await press('返回')
  await press('删除', rowOf('周岁方案'))
  await pressInBox('删除')
  expect(() => rowOf('周岁方案')).toThrow()
})

test('types have two levels', async () => {
  const { sent, records, loseAnswer } = await openScreen(SchemeTemplates)
  await press('拍摄方案模板类型')
  await press('新建')
  await press('确定')
  expect(toasts()).toContain('一级类型名称不能为空')
  await type('一级方案类型', '儿童')
  await press('确定')
  expect(toasts()).toContain('二级类型名称不能为空')
  await type('二级方案类型', '幼儿园')
  await press('添加', dialog())
  await press('确定')
  expect(toasts()).toContain('一级方案名称已存在，请重新修改')
  await type('一级方案类型', '集体照')
  await press('确定')
  expect(sent('addTemplateType').at(-1)).toMatchObject({ typeName: '集体照', list: [{ typeName: '幼儿园' }, {}] })

  await press('编辑', rowOf('孕妇'))
  await click([...dialog()!.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === '删除'))
  expect(field('一级方案类型').value).toBe('孕妇')
  await press('确定')
  const [type1] = records.collection('schemeTypes').where({ typeName: '孕妇' })
  const below = () =>
    records
      .collection('schemeTypes')
      .where({ parentId: type1!.id })
      .map(({ typeName }) => typeName)
  expect(below()).toEqual(['棚拍'])

  // a switch takes back no new name, and what was added without an answer isn't added again
  records.collection('schemeTypes').patch(type1!.id, { typeName: '孕妇照' })
  await flip(rowOf('孕妇'))
  expect(records.collection('schemeTypes').find(type1!.id)).toMatchObject({ typeName: '孕妇照', status: 0 })
  await press('编辑', rowOf('孕妇照'))
  await press('添加', dialog())
  const last = [...dialog()!.querySelectorAll('input')].at(-1)!
  last.value = '水下'
  last.dispatchEvent(new Event('input'))
  loseAnswer('updTemplateType', 2)
  await press('确定')
  await press('确定')
  expect(dialog()).toBeUndefined()
  expect(below()).toEqual(['棚拍', '水下'])

  await press('详情', rowOf('全家福'))
  await press('删除', rowOf('四世同堂'))
  await pressInBox('删除')
  expect(dialog()).toBeUndefined()
  await press('详情', rowOf('全家福'))
  expect(dialog()!.textContent).not.toContain('四世同堂')
})
