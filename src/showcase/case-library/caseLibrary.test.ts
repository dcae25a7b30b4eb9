import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  flip,
  formErrors,
  opens,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import CaseLibrary from './CaseLibrary.vue'

const item = (label: string) =>
  [...dialog()!.querySelectorAll('.el-form-item')].find(
    (one) => one.querySelector('.el-form-item__label')?.textContent === label,
  )!

/** Chooses modules at a field, by the names that lead there. */
async function pick(at: Element, ...names: string[]) {
  await click(at.querySelector('input'))
  const node = (name: string) =>
    [...document.querySelectorAll<HTMLElement>('.picker .el-tree-node__content')].find(
      ({ textContent }) => textContent!.trim() === name,
    )
  for (const name of names) await click(node(name))
  await press('确定', document.querySelector('.picker')!)
}

test('finds cases by modules and states; a reset leaves what customers see', async () => {
  const { sent, answer } = await openScreen(CaseLibrary)
  expect(sent('getCaseList')[0]).toMatchObject({ status: '', websiteStatus: '', moduleVoList: [], pageNumber: 1 })
  const [counterField] = document.querySelectorAll('.search-field:has([readonly])')
  await pick(counterField!, '风格案例', '国风雅韵')
  await press('查询')
  expect(sent('getCaseList').at(-1)).toMatchObject({ moduleVoList: [{ moduleId: expect.any(Number) }] })
  expect(cellsOf('锦鲤抱福')).toMatchObject({ 展示模块: expect.anything() })
  expect(document.querySelectorAll('.grid-row')).toHaveLength(5)
  await press('重置')
  expect(sent('getCaseList').at(-1)).toMatchObject({ moduleVoList: [], status: 1, websiteStatus: 1 })
  // one without labels and modules may come without their lists
  answer('getCaseList', { code: 1, data: { list: [{ id: 1, caseName: '刚刚导入' }], total: 1 } })
  await press('查询')
  expect(cellsOf('刚刚导入')).toMatchObject({ 标签: '' })
})

test('shows and hides one case or all that are ticked', async () => {
  const { sent, records } = await openScreen(CaseLibrary)
  const cases = records.collection('showcaseCases')
  const [first, second] = [...document.querySelectorAll('.grid-row')].map((row) => row.children[1]!.textContent!.trim())
  const stateOf = (caseName: string) => {
    const { status, websiteStatus } = cases.where({ caseName })[0]!
    return [status, websiteStatus]
  }
  await flip(rowOf(first!))
  expect(stateOf(first!)).toEqual([0, 1])

  await flip('小程序：展示或隐藏所选案例')
  expect(toasts()).toContain('请先选择内容')
  await flip('小程序：展示或隐藏所选案例')
  await tick(first!, second!)
  await flip('小程序：展示或隐藏所选案例')
  expect([stateOf(first!), stateOf(second!)]).toEqual([
    [0, 0],
    [1, 0],
  ])
  expect(sent('setCaseStatus')).toHaveLength(2)
  await press('批量同步')
  expect(toasts()).toContain('请选择批量同步数据')

  await tick(second!)
  await press('批量同步')
  await opens('将覆盖门店之前全部数据')
  await press('同步案例')
  expect(toasts()).toContain('请选择同步门店')
  const [store] = (await optionsOf('同步门店')).filter((name) => !name.includes('湖滨'))
  await choose('同步门店', store!)
  await press('同步案例')
  expect(sent('batchSyncOrderCase')).toMatchObject([{ sourceStoreId: 1, caseIdList: [expect.any(Number)] }])

  await press('删除', rowOf(second!))
  await pressInBox('取消')
  expect(toasts()).toContain('已取消删除')
  await press('删除', rowOf(second!))
  await pressInBox('确定')
  expect(cases.where({ storeId: 1, caseName: second! })).toEqual([])
})

test('edits a case for both showcases, and keeps what a colleague has changed', async () => {
  const { records, sent, refuse, answer } = await openScreen(CaseLibrary)
  const cases = records.collection('showcaseCases')
  await type('请输入案例标题，标签', '从爬行到站立')
  await press('查询')
  const record = cases.all().find(({ caseName }) => caseName.startsWith('从爬行到站立'))!
  await press('编辑', rowOf(record.caseName))
  const title = async (text: string) => {
    await type('案例标题', text)
    field('案例标题').dispatchEvent(new FocusEvent('blur'))
  }
  await title('一二三四五六七八九十一')
  await expect.poll(formErrors).toEqual(['长度不要超过 10 个字符'])
  await title('')
  await expect.poll(formErrors).toEqual(['请输入分类标题'])
  // the counter's longer titles pass as they are
  await title(record.caseName)
  await expect.poll(formErrors).toEqual([])

  const [seaside] = records.collection('caseLabels').where({ labelName: '海边' })
  const places = [{ labelClassName: '场景', orderLabelVoList: [{ ...seaside, isSelected: 0 }] }]
  answer('orderLabel/findList', { code: 1, data: places })
  await press('添加标签')
  await press('海边')
  await press('确定', dialog())
  await click(item('案例标签').querySelector('.el-tag__close'))
  await pick(item('小程序展示模块'), '风格', '童话风')
  await press('清空模块', item('接单系统展示模块'))
  await press('视频在前')
  cases.patch(record.id, { websiteStatus: 0, coverUrl: '/theirs.jpg' })
  const allow = refuse('orderCase/edit', '案例已锁定')
  await press('保存')
  expect(toasts()).toContain('案例已锁定')
  expect(field('案例标题').value).toBe(record.caseName)
  allow()
  await press('保存')
  expect(sent('orderCase/edit').at(-1)).toMatchObject({
    sortType: 2,
    websiteStatus: 0,
    coverUrl: '/theirs.jpg',
    moduleVoList: [],
    websiteModuleVoList: [{ moduleName: '童话风' }],
    // the others weren't on offer
    orderLabelVoList: [...record.labelIds.slice(1).map((id) => ({ id })), { labelName: '海边', isSelected: 1 }],
  })
  await settled()
  expect(cellsOf(record.caseName).标签).toContain('海边')
})

test('a case that has gone can’t be edited, which is told', async () => {
  const { records, answer } = await openScreen(CaseLibrary)
  answer('orderCase/getCaseInfo', { code: 1 })
  const { caseName } = records.collection('showcaseCases').where({ storeId: 1 })[0]!
  await type('请输入案例标题，标签', caseName)
  await press('查询')
  await press('编辑', rowOf(caseName))
  expect([toasts().at(-1), dialog()]).toEqual(['该内容不存在或已删除', undefined])
})

test('a case that a designer made without pictures can be edited; one that has some keeps at least one', async () => {
  const { records } = await openScreen(CaseLibrary)
  const cases = records.collection('showcaseCases')
  const names = [...document.querySelectorAll('.grid-row')].map((row) => row.children[1]!.textContent!.trim())
  const [bare, full] = names.map((caseName) => cases.where({ storeId: 1, caseName })[0])
  cases.patch(bare!.id, { pictureUrls: [], videoUrls: [] })
  cases.patch(full!.id, { pictureUrls: ['/only.jpg'], videoUrls: [] })
  await press('编辑', rowOf(bare!.caseName))
  await type('案例标题', '新名字')
  await press('保存')
  expect([cases.find(bare!.id)!.caseName, dialog()]).toEqual(['新名字', undefined])
  await press('编辑', rowOf(full!.caseName))
  await click(item('案例图片').querySelector('[title="删除"]'))
  await press('保存')
  await expect.poll(formErrors).toEqual(['请上传案例图片'])
})
