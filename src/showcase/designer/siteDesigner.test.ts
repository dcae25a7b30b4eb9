import { beforeEach, expect, test } from 'vitest'
import { choose, click, dialog, field, flip, opens, pointAt, press, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import OrderTakingDesigner from './OrderTakingDesigner.vue'
import SiteDesigner from './SiteDesigner.vue'

const cards = () => [...document.querySelectorAll<HTMLElement>('.page-preview .cards > .cover-card')]
const card = (name: string) => cards().find((one) => one.querySelector(`.view[aria-label="${name}"]`))!
const menu = () => [...document.querySelectorAll('.menu .module .name')].map(({ textContent }) => textContent.trim())
const panel = () => document.querySelector<HTMLElement>('.settings')!
const tabs = () => [...document.querySelectorAll('.site nav button')].map(({ textContent }) => textContent.trim())

/** Not every service tells the modules of the first level, or how the switches stand. */
const beyond = ['orderModule/getFirstList data(*)', 'website/setting/getSettingByStoreId data(*)']
beforeEach(() => void openStudio({ beyond }))

test('begins with the home page; its tabs are the modules that are shown', async () => {
  const { records } = await openScreen(SiteDesigner)
  expect(panel().querySelector('h3')!.textContent).toBe('微官网首页')
  expect(cards()).toHaveLength(2)
  expect(document.querySelector('[aria-label=返回]')).toBeNull()
  expect([menu(), tabs()]).toEqual([
    ['风格', '客照', '套系', '活动'],
    ['首页', '风格', '客照', '套系', '我的'],
  ])
  await press('客照')
  await press('返回')
  expect(panel().textContent).toContain('微官网首页')

  // a hidden group is shown again among the rows, with all else that it has
  const groups = records.collection('showcaseModules')
  const group = () => groups.where({ moduleName: '门店环境', storeId: 1 })[0]!
  groups.patch(group().id, { status: 0, moduleNameIsShow: 0, moduleNameHorizontalSetting: 2 })
  await press('风格')
  await press('首页')
  await flip('显示门店环境')
  expect(toasts().at(-1)).toBe('修改成功')
  expect(group()).toMatchObject({ status: 1, moduleNameIsShow: 0, moduleNameHorizontalSetting: 2 })
})

test('a tab has two or three characters, an icon, and room beside two others', async () => {
  const { sent, records } = await openScreen(SiteDesigner)
  await press('编辑模块活动')
  await press('显示', document.querySelector('.el-popover')!)
  await press('保存')
  expect(toasts().at(-1)).toBe('除首页和我的外 最多显示三个模块')
  await press('隐藏', document.querySelector('.el-popover')!)
  await type('模块标题', '新年活动')
  await press('保存')
  expect(toasts().at(-1)).toBe('模块的标题应该为2-3个字符')
  expect(field('模块标题').value).toBe('活动')
  expect(sent('websiteModule/edit')).toEqual([])
  await press('取消')

  await press('添加模块')
  await type('模块标题', '团队', dialog())
  await press('保存', dialog())
  expect(toasts().at(-1)).toBe('请添加模块图标！')
  const chooser = dialog()!.querySelector<HTMLInputElement>('input[type=file]')!
  async function upload(size: number) {
    const icon = new File([new Uint8Array(size)], '图标.png', { type: 'image/png' })
    Object.defineProperty(chooser, 'files', { value: [icon], configurable: true })
    chooser.dispatchEvent(new Event('change'))
    await settled()
  }
  await upload(40_960)
  expect(toasts().at(-1)).toBe('图标大小需要小于40kb')
  await upload(40_959)
  await press('保存', dialog())
  expect(toasts().at(-1)).toBe('除首页和我的外 最多显示三个模块')
  await press('隐藏', dialog())
  await press('保存', dialog())
  expect(menu().at(-1)).toBe('团队')
  expect(document.querySelector('.menu .open')!.textContent).toContain('团队')
  const [added] = records.collection('showcaseModules').where({ moduleName: '团队' })
  expect(added).toMatchObject({ showcase: 'site', moduleStorey: 1, status: 0, level: 1 })
})

test('no fourth tab is shown when a colleague has just shown the third', async () => {
  const { records, sent } = openStudio()
  const modules = records.collection('showcaseModules')
  const { id } = modules.where({ moduleName: '套系', storeId: 1 })[0]!
  modules.patch(id, { status: 0 })
  await openScreen(SiteDesigner)
  await press('编辑模块活动')
  await press('显示', document.querySelector('.el-popover')!)
  modules.patch(id, { status: 1 })
  await press('保存')
  expect([toasts().at(-1), sent('websiteModule/edit')]).toEqual(['除首页和我的外 最多显示三个模块', []])
})

test('the order of the menu counts from 2, behind the home page', async () => {
  const { sent, page } = await openScreen(SiteDesigner)
  const list = page.findAllComponents({ name: 'VueDraggable' }).find(({ element }) => element.closest('.menu'))!
  list.vm.$emit('update:modelValue', (list.props('modelValue') as object[]).toReversed())
  await settled()
  const [{ sortList }] = sent<{ sortList: { sort: number }[] }>('orderModule/sort') as [
    { sortList: { sort: number }[] },
  ]
  expect(sortList.map(({ sort }) => sort)).toEqual([1, 2, 3, 4, 5])
  expect(menu()).toEqual(['活动', '套系', '客照', '风格'])
})

test('layout and shade are changed without touching how names stand, except where the layout wants it', async () => {
  const { sent } = await openScreen(SiteDesigner)
  await press('风格')
  await press(
    '显示',
    [...panel().querySelectorAll('.el-form-item')].find((item) => item.textContent.includes('蒙层'))!,
  )
  expect(sent('websiteModule/edit').at(-1)).toMatchObject({ isLayerMask: 1, moduleNameHorizontalSetting: 0 })
  expect(document.querySelector('.showcase-page.masked')).not.toBeNull()
  await press('更换')
  await press('一列横图封面')
  expect(sent('websiteModule/edit').at(-1)).toMatchObject({
    moduleLayout: 2,
    isLayerMask: 1,
    moduleNameIsShow: 1,
    moduleNameHorizontalSetting: null,
    moduleNameVerticalSetting: null,
  })
  expect(card('童话风').style.aspectRatio).toBe('1080 / 675')
})

test('while a page is sorted each card has its name', async () => {
  const { records } = openStudio({ beyond })
  for (const { id } of records.collection('showcaseModules').all())
    records.collection('showcaseModules').patch(id, { moduleNameIsShow: 0 })
  await openScreen(SiteDesigner)
  await press('风格')
  const named = () => cards().filter((one) => one.querySelector('.name'))
  expect(named()).toEqual([])
  await press('编辑排序')
  expect(named()).toEqual(cards())
  expect(named().length).toBeGreaterThan(1)
})

test('a name that the layout places stays there when its group is edited', async () => {
  const { records, sent } = await openScreen(SiteDesigner)
  const groups = records.collection('showcaseModules')
  const { id } = groups.where({ moduleName: '童话风', storeId: 1 })[0]!
  groups.patch(id, { moduleNameHorizontalSetting: null, moduleNameVerticalSetting: null })
  await press('风格')
  const place = () => card('童话风').querySelector('.name')!.className
  const before = place()
  await press('编辑详情', card('童话风'))
  expect(place()).toBe(before)
  await type('分类标题', '童话')
  await press('保存')
  expect(sent('websiteModule/edit').at(-1)).toMatchObject({ moduleName: '童话', moduleNameVerticalSetting: null })
})

test('whoever gives up cutting a cover has none, or the one from before', async () => {
  await openScreen(SiteDesigner)
  await press('风格')
  async function giveUp() {
    const chooser = panel().querySelector<HTMLInputElement>('input[type=file]')!
    Object.defineProperty(chooser, 'files', {
      value: [new File(['picture'], '封面.jpg', { type: 'image/jpeg' })],
      configurable: true,
    })
    chooser.dispatchEvent(new Event('change'))
    await press('取消', await opens('剪裁图片'))
    expect(toasts().at(-1)).toBe('取消裁剪!')
  }
  await press('添加分类')
  await giveUp()
  await press('保存')
  expect(toasts().at(-1)).toBe('请选择封面图！')
  await press('取消', panel())
  await press('编辑详情', card('童话风'))
  const shown = () => panel().querySelector('.tile img')?.getAttribute('src')
  const before = shown()
  await click(panel().querySelector('[title=更换]'))
  await giveUp()
  expect([shown(), panel().textContent.includes('上传失败')]).toEqual([before, false])
})

test('switches of the site save themselves, and stay as they were when refused', async () => {
  const { records, refuse } = await openScreen(SiteDesigner)
  const stored = () => records.collection('showcaseHomes').where({ storeId: 1 })[0]
  await press('我的')
  await flip('必须绑定手机号')
  expect(toasts().at(-1)).toBe('设置成功')
  expect(stored()).toMatchObject({ mustBindPhoneState: 1, quotationState: 1, imgIsDownloadState: 1 })
  refuse('updateSettingByStoreId', '服务繁忙')
  await flip('显示报价')
  expect([toasts().at(-1), field('显示报价').checked]).toEqual(['服务繁忙', true])
})

test.each([
  ['order-taking system', OrderTakingDesigner, '最新客照'],
  ['site', SiteDesigner, '客照'],
])('cases that are there already are taken over, ten at once (%s)', async (_name, Designer, moduleName) => {
  openStudio()
  const { sent, records, refuse } = await openScreen(Designer)
  await press(moduleName)
  const before = cards().length
  pointAt('添加案例')
  await press('批量添加')
  const picker = await opens('批量添加案例')
  const last = () => sent<object>('orderCase/getCaseList').at(-1)

  await type('请输入案例标题', '的', picker)
  await press('查询', picker)
  expect(last()).toMatchObject({ keyword: '的' })
  const node = (name: string) =>
    [...picker.querySelectorAll<HTMLElement>('.el-tree-node__content')].find((one) => one.textContent.trim() === name)!
  const asked = sent('orderCase/getCaseList').length
  node('风格案例').click() // only unfolds
  await settled()
  expect(sent('orderCase/getCaseList')).toHaveLength(asked)
  node('森系自然').click()
  await settled()
  const [module] = records.collection('showcaseModules').where({ moduleName: '森系自然', storeId: 1 })
  expect(last()).toMatchObject({
    keyword: '的',
    pageNumber: 1,
    moduleVoList: [{ moduleId: module!.id }],
    websiteModuleVoList: [],
  })
  await press('微官网', picker)
  expect(last()).toMatchObject({ keyword: '', moduleVoList: [], websiteModuleVoList: [] })

  await click(picker.querySelector('thead .tick'))
  expect(picker.textContent).toContain('已选择 10 个案例')
  const allow = refuse('batchAddModule', '服务繁忙')
  await press('添加', picker)
  expect([toasts().at(-1), picker.textContent.includes('已选择 10 个案例')]).toEqual(['服务繁忙', true])
  allow()
  await press('添加', picker)
  expect([toasts().at(-1), picker.textContent.includes('已选择 0 个案例')]).toEqual(['案例引用成功', true])
  expect(cards().length).toBeGreaterThan(before + 5)
})

test('a group is asked for a short title, and copied to the other store with the site', async () => {
  const { sent } = await openScreen(SiteDesigner)
  await press('风格')
  await press('编辑详情', card('童话风'))
  await type('分类标题', '一二三四五六七八九十一')
  await press('保存')
  expect(toasts().at(-1)).toBe('案例标题限制10位')
  await type('分类标题', '童话世界')
  await press('保存')
  expect(card('童话世界')).toBeDefined()
  await press('同步到门店')
  await opens('同步门店')
  await choose('请选择', '晨光婚纱摄影城西店')
  await press('同步模块')
  expect(sent('syncOrderModule')).toEqual([{ sourceStoreId: 1, targetStoreId: 2, syncType: '2' }])
})
