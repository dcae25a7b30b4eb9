import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  formErrors,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { operatorScreens } from '../routes'

const as = '平台运营'
/** The accounts of groups are the client's own. */
const beyond = ['list data(*)', 'save', 'relate', 'delete/:'].map((end) => `storeGroup/${end}`)
const opened = (text: string) => expect.poll(() => dialog()?.textContent, { timeout: 10_000 }).toContain(text)

test('a group’s account leads the stores that are brought into it', async () => {
  const { records } = await openScreen(operatorScreens, {
    route: '/groupAccounts',
    as,
    beyond: [...beyond, 'store/listPage data(content(storeGroupId))'],
  })
  await press('添加集团账号')
  await press('确定')
  await expect.poll(formErrors).toEqual(['集团名称不能为空', '负责人名称不能为空', '集团账号不能为空', '密码不能为空'])
  await type('集团名称', '江南集团')
  await type('负责人名称', '陆总')
  await type('集团账号', 'jiangnan')
  await type('密码', 'group2026')
  await press('确定')
  expect(cellsOf('江南集团')).toMatchObject({ 集团负责人: '陆总', 门店家数: '0', 状态: '正常' })

  await press('门店关联', rowOf('江南集团'))
  await opened('关联')
  for (const store of ['姑苏店', '秦淮店']) {
    await type('请选择门店名称', store, dialog())
    await press('查询', dialog()!)
    const card = dialog()!.querySelector('article')!
    await choose('业务类型', '其他', card)
    await press('关联', card)
    await expect
      .poll(() => document.querySelector('.el-message-box')?.textContent)
      .toMatch(/现在属于“.+”，关联后会离开/)
    await pressInBox('确定')
  }
  expect(toasts().at(-1)).toBe('关联成功')
  const group = records.collection('storeGroups').where({ name: '江南集团' })[0]!
  const stores = records.collection('stores').where({ storeGroupId: group.id })
  expect(stores.map(({ typeId }) => typeId)).toEqual([2, 2])
  const [head] = records.collection('clerks').where({ account: 'jiangnan' })
  expect([head!.name, stores.map(({ id }) => id)]).toEqual(['陆总', expect.arrayContaining([head!.storeId])])
  // the group that was made for a store alone is gone
  expect(records.collection('storeGroups').where({ name: stores[0]!.name })).toEqual([])
})

test('of thousands of stores the first can be brought into a group; a name finds any', async () => {
  const { answer } = openStudio({ as, beyond })
  const content = Array.from({ length: 2000 }, (_, id) => ({ id, storeName: `晨光摄影${id}店` }))
  answer('store/listPage', { code: 1, data: { content, totalElements: content.length } })
  await openScreen(operatorScreens, { route: '/groupAccounts' })
  await press('门店关联', document.querySelector('tbody tr')!)
  await opened('还有1950家，请输入门店名称查找')
  expect(dialog()!.querySelectorAll('article')).toHaveLength(50)
})

test('a new store joins the group from which it was added', async () => {
  const { records, sent } = await openScreen(operatorScreens, {
    route: '/groupAccounts',
    as,
    beyond: [...beyond, 'store/getDravelStoreList/: data(*)'],
  })
  await type('请选择门店名称', '姑苏')
  await press('查询')
  await press('门店新增', rowOf('姑苏店'))
  await opened('门店封面')
  await press('确定')
  await expect.poll(formErrors).toHaveLength(8)
  const texts = { 门店名称: '园林二店', 门店电话: '400', 门店负责人: '沈二', 负责人电话: '13900000222' }
  for (const [label, text] of Object.entries(texts)) await type(label, text, dialog())
  await choose('门店类型', '综合店', dialog())
  await choose('业务类型', '礼服类型', dialog())
  await click(field('门店地址', dialog()))
  for (const name of ['江苏省', '苏州市', '姑苏区'])
    await click([...document.querySelectorAll('.el-cascader-node')].findLast(({ textContent }) => textContent === name))
  await chooseFiles('门店logo', new File(['logo'], 'logo.png', { type: 'image/png' }))
  await press('确定')
  expect(cellsOf('姑苏店').门店家数).toBe('2')
  expect(sent('addStore')).toMatchObject([{ ProvincesValue: ['320000', '320500', '320508'] }])
  const [first, second] = ['园林婚纱摄影姑苏店', '园林二店'].map(
    (name) => records.collection('stores').where({ name })[0]!,
  )
  expect(second).toMatchObject({
    storeGroupId: first!.storeGroupId,
    managerName: '沈二',
    storeType: 2,
    businessType: 1,
  })

  await press('门店查看', rowOf('姑苏店'))
  await opened('服务类型')
  expect(cellsOf('园林二店')).toMatchObject({ 业务类型: '礼服类型', 负责人电话: '13900000222' })
})

test('an account without a new password keeps its own; a group with stores isn’t deleted', async () => {
  const { records } = await openScreen(operatorScreens, { route: '/groupAccounts', as, beyond })
  await type('请选择门店名称', '晨光影像')
  await press('查询')
  await press('删除', rowOf('晨光影像'))
  await pressInBox('确定')
  expect(toasts().at(-1)).toBe('该集团还有门店，不能删除')
  const groups = records.collection('storeGroups')
  groups.patch(1, { accountName: 'chenguang', passwordHash: 'kept' })
  await press('查询')
  await press('编辑', rowOf('晨光影像'))
  await type('负责人名称', '周总')
  await press('确定')
  expect(groups.find(1)).toMatchObject({ managerName: '周总', passwordHash: 'kept' })
})

test('the list of all stores is narrowed by business and region', async () => {
  const { sent } = await openScreen(operatorScreens, {
    route: '/franchiseStoreList',
    as,
    beyond: ['store/listPage data(content(*))'],
  })
  await choose('业务类型', '婚纱')
  await type('请选择门店名称', '姑苏')
  await press('查询')
  expect(sent('store/listPage').at(-1)).toEqual({ storeName: '姑苏', pageNumber: 1, pageSize: 999_999 })
  expect(cellsOf('姑苏店')).toMatchObject({
    业务类型: '婚纱',
    门店类型: '婚纱店',
    门店地址: expect.stringContaining('苏州市'),
  })
  await choose('业务类型', '儿童')
  await press('查询')
  expect(() => rowOf('姑苏店')).toThrow()
})

test('stores of which only the names are told are searched by these alone', async () => {
  await openScreen(operatorScreens, { route: '/franchiseStoreList', as })
  expect(field('门店名称')).toBeTruthy()
  for (const filter of ['业务类型', '地区']) expect(() => field(filter), filter).toThrow()
})

test.each([
  ['集团账号', '密码', { accountName: 'tongshi' }],
  ['地址', '详细地址', { city: '2', cityName: '宁波市' }],
])('%s is one thing when two people change it', async (what, field, changed) => {
  const { records, sent } = await openScreen(operatorScreens, { route: '/groupAccounts', as, beyond })
  records.collection('storeGroups').patch(1, { accountName: 'chenguang' })
  await type('请选择门店名称', '晨光影像')
  await press('查询')
  await press('编辑', rowOf('晨光影像'))
  await type(field, '新的1', dialog())
  records.collection('storeGroups').patch(1, changed)
  await press('确定')
  expect(document.querySelector('.el-message-box')?.textContent).toContain(`同事也修改了${what}`)
  expect(sent('storeGroup/save')).toEqual([])
})
