import { beforeEach, expect, test } from 'vitest'
import {
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  formErrors,
  opens,
  press,
  pressInBox,
  toasts,
  type,
} from '@test/page'
import { encodePictures } from '@test/pictures'
import { openScreen, openStudio } from '@test/screen'
import OrderTakingDesigner from './OrderTakingDesigner.vue'

const menu = () => [...document.querySelectorAll('.menu .module .name')].map(({ textContent }) => textContent.trim())
const opened = () => document.querySelector('.menu .open .name')?.textContent.trim()
const home = () => document.querySelector<HTMLElement>('.home-page')!

/** Not every service tells the modules of the first level, or keeps a home page. */
const beyond = ['orderModule/getFirstList data(*)', 'orderHome/saveModuleSetting']
beforeEach(() => void openStudio({ beyond }))

test('a new module is asked for in two steps, added once and opened', async () => {
  const { sent, refuse } = await openScreen(OrderTakingDesigner)
  await press('添加模块')
  await type('模块标题', '一二三四五六七八')
  await press('下一步')
  await expect.poll(formErrors).toEqual(['长度 7 个字符', '请输入标题英文'])
  await type('模块标题', '一二三四五六七')
  await type('标题英文', 'SEVEN')
  await press('一级+二级分类页+内容页')
  await press('下一步')
  expect(dialog()!.textContent).not.toContain('第三级分类布局')
  await press('4', dialog()!.querySelector('[aria-label="第二级分类布局"]')!)
  const allow = refuse('orderModule/add', '模块已满')
  await press('确定')
  expect(toasts().at(-1)).toBe('模块已满')
  allow()
  await press('确定')
  expect(sent('orderModule/add').at(-1)).toMatchObject({
    moduleName: '一二三四五六七',
    moduleNameEn: 'SEVEN',
    status: 1,
    level: 1,
    caseShowType: 2,
    moduleStorey: 2,
    moduleStorey1: 1,
    moduleStorey2: 4,
    moduleStorey3: 1,
  })
  expect([menu().at(-1), opened()]).toEqual(['一二三四五六七', '一二三四五六七'])
})

test('a module is edited beside its entry, and deleted after a question', async () => {
  const { refuse } = await openScreen(OrderTakingDesigner)
  await press('最新客照')
  await press('编辑模块最新客照')
  await type('模块标题', '本月客照')
  expect(menu()).toContain('本月客照')
  const allow = refuse('orderModule/edit', '服务繁忙')
  await press('保存')
  expect(field('模块标题').value).toBe('本月客照')
  allow()
  await press('保存')
  expect(menu()).toContain('本月客照')
  await press('编辑模块本月客照')
  await press('删除')
  await pressInBox('确定')
  expect(menu()).not.toContain('本月客照')
  expect(opened()).toBe(menu().at(-1))
})

test('the home page shows each change, and keeps what is saved', async () => {
  const { sent, refuse, records } = await openScreen(OrderTakingDesigner)
  expect(home().querySelectorAll('img')).toHaveLength(4)
  await press('视频')
  expect(home().querySelector('video')).not.toBeNull()
  await press('隐藏')
  expect(home().textContent).not.toContain('风格案例')
  const allow = refuse('saveModuleSetting', '服务繁忙')
  await press('保存')
  expect(home().querySelector('video')).not.toBeNull()
  await press('风格案例')
  await pressInBox('取消')
  expect(home()).not.toBeNull()
  allow()
  await press('保存')
  expect(sent('saveModuleSetting').at(-1)).toEqual({ showType: 2, navigationShow: 0 })
  expect(records.collection('showcaseHomes').where({ storeId: 1 })[0]).toMatchObject({ showType: 2, navigationShow: 0 })
  await press('轮播图片')
  await press('取消')
  expect(home().querySelector('video')).not.toBeNull()
})

test('pictures of the home page that a colleague has changed meanwhile are not lost unasked', async () => {
  const { records } = await openScreen(OrderTakingDesigner)
  const homes = records.collection('showcaseHomes')
  const stored = () => homes.where({ storeId: 1 })[0]!
  await click(document.querySelector('.settings [title=删除]'))
  expect(home().querySelectorAll('img')).toHaveLength(3)
  homes.patch(stored().id, { picturePcUrlList: ['/theirs.jpg'], templateValue: 2 })
  await press('保存')
  await pressInBox('保留同事的')
  expect(stored()).toMatchObject({ picturePcUrlList: ['/theirs.jpg'], templateValue: 2 })
  expect(home().querySelectorAll('img')).toHaveLength(1)
})

test('pictures still on their way are not dropped unasked', async () => {
  encodePictures()
  const { hold } = await openScreen(OrderTakingDesigner)
  const arrive = hold(/cloudStorage/)
  await chooseFiles('电脑端图片 预览中', new File(['1'], '夏天.jpg', { type: 'image/jpeg' }))
  await press('风格案例')
  await pressInBox('取消')
  await arrive()
  expect(home().querySelectorAll('img')).toHaveLength(5)
})

test('a picture on its way is saved with the home page, unless all changes are given up', async () => {
  encodePictures()
  const { hold, sent } = await openScreen(OrderTakingDesigner)
  for (const givesUp of [true, false]) {
    const arrive = hold(/cloudStorage/)
    await chooseFiles('电脑端图片 预览中', new File(['1'], '夏天.jpg', { type: 'image/jpeg' }))
    await press('保存')
    if (givesUp) await press('取消')
    expect(sent('saveModuleSetting')).toEqual([])
    await arrive()
  }
  await expect.poll(() => sent<{ picturePcUrlList: string[] }>('saveModuleSetting')).toHaveLength(1)
  expect(sent<{ picturePcUrlList: string[] }>('saveModuleSetting')[0]!.picturePcUrlList).toHaveLength(5)
})

test('copies the showcase into another store of the group', async () => {
  const { sent } = await openScreen(OrderTakingDesigner)
  await press('同步到门店')
  await opens('同步门店')
  await press('同步模块')
  expect([toasts().at(-1), sent('syncOrderModule')]).toEqual(['请选择同步门店', []])
  await choose('请选择', '晨光婚纱摄影城西店')
  await press('同步模块')
  expect(sent('syncOrderModule')).toEqual([{ sourceStoreId: 1, targetStoreId: 2, syncType: '1' }])
})
