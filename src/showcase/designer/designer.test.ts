import { beforeEach, expect, test } from 'vitest'
import { chooseFiles, field, formErrors, pointAt, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import OrderTakingDesigner from './OrderTakingDesigner.vue'

const cards = () => [...document.querySelectorAll<HTMLElement>('.page-preview .cards > .cover-card')]
const names = () => cards().map((card) => card.querySelector('.name')!.textContent.trim())
const card = (name: string) => cards().find((one) => one.textContent.includes(name))!

/** Not every service tells the modules of the first level, or keeps an order of cases. */
const beyond = ['orderModule/getFirstList data(*)', 'orderCase/sort']
beforeEach(() => void openStudio({ beyond }))

test('walks down three levels to the cases and up again, each page as it is kept', async () => {
  await openScreen(OrderTakingDesigner)
  await press('成长纪念')
  expect(names()).toEqual(['零到一岁', '一到三岁', '三到六岁'])
  expect(card('三到六岁').textContent).toContain('已隐藏')
  await press('配置子级', card('零到一岁'))
  await press('配置子级', card('满月照'))
  expect(names()).toContain('云朵里的小天使')
  await press('返回')
  expect(names()).toEqual(['满月照', '百天照', '周岁照'])
  await press('返回')
  await press('返回')
  expect(document.querySelector('.home-page')?.textContent).toContain('STYLE CASES')
})

test('a new order shows at once, and goes back when it is refused', async () => {
  const { sent, refuse, hold } = await openScreen(OrderTakingDesigner)
  await press('风格案例')
  const before = names()
  const moveOn = (name: string) => {
    const button = card(name).querySelector('.drag')!
    button.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
    return settled()
  }
  const moved = [before[1], before[0], ...before.slice(2)]
  const allow = refuse('orderModule/sort', '服务繁忙')
  const answer = hold('orderModule/sort')
  await moveOn(before[0]!)
  expect(names()).toEqual(moved)
  await answer()
  expect(names()).toEqual(before)
  allow()
  await moveOn(before[0]!)
  expect(names()).toEqual(moved)
  expect(
    sent<{ sortList: { sort: number }[] }>('orderModule/sort')
      .at(-1)!
      .sortList.map(({ sort }) => sort),
  ).toEqual([0, 1, 2, 3])
})

test("a page's settings take back nothing that a colleague has changed", async () => {
  const { records, refuse } = await openScreen(OrderTakingDesigner)
  await press('风格案例')
  const modules = records.collection('showcaseModules')
  const stored = () => modules.where({ moduleName: '风格与主题' })[0] ?? modules.where({ moduleName: '风格案例' })[0]!
  modules.patch(stored().id, { moduleName: '风格与主题' })
  const allow = refuse('orderModule/edit', '服务繁忙')
  await press('隐藏')
  expect(document.querySelector('.showcase-page .title')).not.toBeNull()
  allow()
  await press('隐藏')
  expect(document.querySelector('.showcase-page .title')).toBeNull()
  expect(stored()).toMatchObject({ moduleName: '风格与主题', categoryTitleShow1: 0, categoryTitleShow2: 1 })
})

test('a group is shown while it is typed, and a refusal loses nothing', async () => {
  const { refuse, records } = await openScreen(OrderTakingDesigner)
  await press('风格案例')
  await press('编辑详情', card('森系自然'))
  await type('分类标题', '一二三四五六七八九十一二三四五六七')
  await press('保存')
  expect(toasts().at(-1)).toBe('案例标题限制16位')
  await type('分类标题', '森林系')
  expect(names()[0]).toBe('森林系')
  const allow = refuse('orderModule/edit', '服务繁忙')
  await press('保存')
  expect(names()[0]).toBe('森林系')
  allow()
  await press('保存')
  expect(records.collection('showcaseModules').where({ moduleName: '森林系' })).toHaveLength(1)

  await press('添加分类')
  await type('分类标题', '新的分类')
  expect(names().at(-1)).toBe('新的分类')
  await press('首页')
  await pressInBox('确定')
  expect(document.querySelector('.home-page')).not.toBeNull()
  expect(formErrors()).toEqual([])
})

test('a group that a colleague deletes while it is edited can be added again', async () => {
  const { records } = await openScreen(OrderTakingDesigner)
  await press('风格案例')
  await press('编辑详情', card('森系自然'))
  await type('分类标题', '森林系')
  const modules = records.collection('showcaseModules')
  modules.remove(modules.where({ moduleName: '森系自然' })[0]!.id)
  await press('保存')
  await pressInBox('取消')
  expect(names()).toContain('森林系')
  await press('保存')
  await pressInBox('确定')
  expect(names().at(-1)).toBe('森林系')
  expect(modules.where({ moduleName: '森林系' })).toMatchObject([{ level: 2, status: 1 }])
})

test.each([
  ['分类', ['零到一岁'], '添加分类', 'orderModule/add'],
  ['案例', ['零到一岁', '满月照'], '创建案例', 'orderCase/add'],
])('no %s is added to a page that a colleague has deleted: nobody would find it', async (what, way, button, path) => {
  const { records, sent } = await openScreen(OrderTakingDesigner)
  await press('成长纪念')
  for (const name of way) await press('配置子级', card(name))
  if (what === '案例') pointAt('添加案例')
  await press(button)
  await chooseFiles(what === '案例' ? '案例封面图' : '封面图', new File(['1'], '封面.jpg', { type: 'image/jpeg' }))
  await type(`${what}标题`, '两百天照')
  const modules = records.collection('showcaseModules')
  modules.remove(modules.where({ moduleName: way.at(-1)! })[0]!.id)
  await press('保存')
  expect([toasts().at(-1), sent(path)]).toEqual([`模块“${way.at(-1)}”已被删除`, []])
  expect(field(`${what}标题`).value).toBe('两百天照')
})

test('a group is deleted after a question, a case is only taken out', async () => {
  const { records } = await openScreen(OrderTakingDesigner)
  await press('风格案例')
  await press('删除分类', card('韩式简约'))
  await pressInBox('取消')
  expect(toasts().at(-1)).toBe('已取消删除')
  await press('删除分类', card('韩式简约'))
  await expect.poll(() => document.body.textContent).toContain('“韩式简约”里还有')
  await pressInBox('确定')
  expect(names()).not.toContain('韩式简约')
  await press('配置子级', card('森系自然'))
  await press('移除案例', card('林间小鹿'))
  expect(names()).not.toContain('林间小鹿')
  expect(records.collection('showcaseCases').where({ caseName: '林间小鹿' })).toHaveLength(1)
})

test('a case is edited beside its page, and a new one goes into the open module', async () => {
  const { records, sent, refuse } = await openScreen(OrderTakingDesigner)
  await press('最新客照')
  await press('编辑详情', card('和爸爸去露营'))
  await type('案例标题', '和妈妈去露营')
  expect(names()).toContain('和妈妈去露营')
  await press('最新客照')
  await pressInBox('取消')
  const allow = refuse('orderCase/edit', '服务繁忙')
  await press('保存')
  expect(names()).toContain('和妈妈去露营')
  allow()
  await press('保存')
  expect(records.collection('showcaseCases').where({ caseName: '和妈妈去露营' })).toHaveLength(1)

  pointAt('添加案例')
  await press('创建案例')
  await type('案例标题', '新来的小客人')
  await press('保存')
  expect(toasts().at(-1)).toBe('请选择封面图！')
  expect([names().at(-1), sent('orderCase/add')]).toEqual(['新来的小客人', []])
})

test('where a colleague has deleted what is open, the page above it shows', async () => {
  const { records } = await openScreen(OrderTakingDesigner)
  await press('成长纪念')
  await press('配置子级', card('零到一岁'))
  await press('配置子级', card('满月照'))
  const { id } = records.collection('showcaseModules').where({ moduleName: '满月照' })[0]!
  records.collection('showcaseModules').remove(id)
  await press('移除案例', card('云朵里的小天使'))
  await press('编辑排序')
  expect(names()).toEqual(['百天照', '周岁照'])
})
