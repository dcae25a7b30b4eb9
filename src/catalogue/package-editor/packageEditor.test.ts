import { enableAutoUnmount } from '@vue/test-utils'
import { ElForm } from 'element-plus'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { defineComponent, h, useTemplateRef } from 'vue'
import { erpApi } from '@/common/apis'
import { removeSpotRow, type ListedSpot } from '@/common/round-lines'
import { openPackageEditor } from '@test/packageEditor'
import { pressInBox, settled, toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import type { PackageForm, StoredPackage } from '../package'
import { blankPackage, toForm } from './packageForm'
import { placeSpot, addRound, removeRound } from './rounds'
import { usePackageEditor } from './usePackageEditor'

enableAutoUnmount(afterEach)

let studio: Studio
beforeEach(() => void (studio = openStudio()))

/** The editor on its route, with a form that has no fields. */
async function open(path: string) {
  let editor!: ReturnType<typeof usePackageEditor>
  const component = defineComponent(() => {
    editor = usePackageEditor(useTemplateRef<InstanceType<typeof ElForm>>('control'))
    return () => h(ElForm, { ref: 'control', model: editor.form.value })
  })
  return { ...(await openPackageEditor(path, component)), ...editor }
}
const stored = (seryName: string) => studio.records.collection('packages').where({ seryName })[0]!

test('rounds keep their numbers, and every spot of a round has its counts', () => {
  const form = blankPackage()
  addRound(form)
  addRound(form)
  const [first, second, third] = form.seryGrowScenics.map(({ seryScenics }) => seryScenics)
  first![0]!.refinedNum = '10'
  second![0]!.refinedNum = '20'
  third![0]!.refinedNum = '30'
  const spot = { id: 7, scenicId: 7, scenicName: '森林小屋', isInSery: false } as ListedSpot
  placeSpot(second!, second![0]!, spot)
  placeSpot(second!, second![0]!, { ...spot, id: 8, scenicName: '草坪外景' })
  // without the spots' own ids, which would pass for those of stored rows
  expect(second).toEqual([
    { scenicId: 7, scenicName: '森林小屋', refinedNum: '20' },
    { scenicId: 8, scenicName: '草坪外景', refinedNum: '20' },
  ])
  removeSpotRow(second!, second![0]!)
  expect(second).toEqual([{ scenicId: 8, scenicName: '草坪外景', refinedNum: '20' }])
  removeSpotRow(second!, second![0]!)
  expect(second).toEqual([{ refinedNum: '20' }])

  removeRound(form, 1)
  expect(form.seryGrowScenics).toEqual([
    { growNum: 1, seryScenics: [{ growNum: 1, refinedNum: '10' }] },
    { growNum: 2, seryScenics: [{ growNum: 2, refinedNum: '30' }] },
  ])
  expect([form.seryGrowProducts.length, form.seryGrowServiceProducts.length]).toEqual([2, 2])
})

test('what was typed into a new package is there again until it is saved', async () => {
  const first = await open('/productLine/addProduct')
  Object.assign(first.form.value, { seryName: '初夏', seryPrice: '899.50', seryTypeIds: [1], serviceTypeIds: [1] })
  addRound(first.form.value)
  await first.leave()

  const second = await open('/productLine/addProduct')
  expect(second.form.value).toEqual({ ...first.form.value, id: '' })
  await second.submit()
  expect(toasts()).toContain('展示型图片（或图表）不能为空')
  second.form.value.imgUrls = ['/a.png']
  await second.submit()
  expect(second.at()).toBe('/priceManage')
  expect(stored('初夏')).toMatchObject({ seryPrice: 899.5, imgUrls: ['/a.png'], shootings: [{}, {}] })

  await settled()
  expect((await open('/productLine/addProduct')).form.value).toEqual(blankPackage())
})

test('a draft that could not be read is not replaced by a blank form', async () => {
  const first = await open('/productLine/addProduct')
  first.form.value.seryName = '初夏'
  await first.leave()
  const allow = studio.refuse('getBeforeSave', '服务正忙')
  await (await open('/productLine/addProduct')).leave()
  allow()
  expect((await open('/productLine/addProduct')).form.value.seryName).toBe('初夏')
})

test('a package opens whose empty fields are stored as null', () => {
  const empty = Object.fromEntries(Object.keys(blankPackage()).map((name) => [name, null]))
  expect(toForm({ ...empty, seryName: '初夏' })).toEqual({ ...blankPackage(), seryName: '初夏' })
})

test('a package keeps its service types and rounds, whatever else the service sends of them', () => {
  const served = [{ serviceTypeId: 5, serviceTypeName: '儿童', serviceType: 0 }]
  const seryGrowScenics = [1, 2].map((growNum) => ({ growNum, seryScenics: [{ scenicId: growNum }] }))
  const form = toForm({ serviceTypeIds: [], seryServiceTypes: served, seryGrowScenics })
  expect([form.serviceTypeIds, form.seryGrowProducts]).toEqual([
    [5],
    [1, 2].map((growNum) => ({ growNum, seryProducts: [] })),
  ])
})

test.each<[string, object, (sent: PackageForm, whole: StoredPackage) => [unknown, unknown]]>([
  [
    'products without the rounds of its spots',
    { seryGrowScenics: null, sorvaneSeryScenics: [], productList: null, products: null },
    ({ seryGrowProducts }, whole) => [
      seryGrowProducts.map(({ seryProducts }) => seryProducts.map(({ id }) => id)),
      whole.seryGrowProducts.map(({ seryProducts }) => seryProducts.map(({ id }) => id)),
    ],
  ],
  [
    'related packages by their ids',
    { seryRelations: null },
    (sent, whole) => [sent.seryRelationIds, whole.seryRelationIds],
  ],
  [
    'related packages as rows',
    { seryRelationIds: undefined },
    (sent, whole) => [sent.seryRelationIds, whole.seryRelationIds],
  ],
  [
    'neither rights nor what its amount counts as',
    { amountType: undefined, viewOriginal: null },
    (sent) => [['amountType', 'viewOriginal'].filter((field) => field in sent), []],
  ],
])('a package that tells %s loses nothing by a save', async (_, told, compared) => {
  const { id } = stored('三次成长记录')
  studio.records.collection('packages').patch(id, { seryRelationIds: [1, 2], viewOriginal: 2 })
  const found = await erpApi.post<StoredPackage>('product/sery/getSeryById', { seryId: id })
  if (!found.ok) throw new Error(found.msg)
  studio.answer('getSeryById', { code: 1, data: { ...found.data, ...told } })
  const editor = await open(`/productLine/modificationProduct/${id}`)
  await editor.submit()
  const [sent, expected] = compared(studio.sent<PackageForm>('editSery')[0]!, found.data)
  expect(sent).toEqual(expected)
})

test('the last related package can be removed, also where only rows tell of it', async () => {
  const { id } = stored('三次成长记录')
  studio.records.collection('packages').patch(id, { seryRelationIds: [1] })
  const found = await erpApi.post<StoredPackage>('product/sery/getSeryById', { seryId: id })
  studio.answer('getSeryById', { code: 1, data: { ...(found.ok && found.data), seryRelationIds: undefined } })
  const editor = await open(`/productLine/modificationProduct/${id}`)
  expect(editor.form.value.seryRelationIds).toEqual([1])
  Object.assign(editor.form.value, { seryRelationIds: [], seryRelations: [] })
  await editor.submit()
  expect(studio.sent<PackageForm>('editSery')[0]!.seryRelationIds).toEqual([])
})

test('changes to a package stay through a refusal and are not left without a question', async () => {
  const { id, shootings } = stored('三次成长记录')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  removeRound(editor.form.value, 1)
  const allow = studio.refuse('editSery', '服务正忙')
  await editor.submit()
  expect(toasts()).toContain('服务正忙')
  const leaving = editor.leave()
  await pressInBox('取消')
  await leaving
  expect(editor.at()).toBe(`/productLine/modificationProduct/${id}`)

  allow()
  await editor.submit()
  expect(editor.at()).toBe('/priceManage')
  expect(stored('三次成长记录')).toMatchObject({ id, shootings: [shootings[0], shootings[2]] })
})

test('what a colleague changes in a package meanwhile stays, and is asked where both changed the same', async () => {
  studio = openStudio({ keepsKeys: true })
  const { id, shootings } = stored('三次成长记录')
  const path = `/productLine/modificationProduct/${id}`
  const first = await open(path)
  first.form.value.falseBrowserNum = '77'
  studio.records.collection('packages').patch(id, { serviceTerm: 9, shootings: shootings.slice(0, 2) })
  await first.submit()
  expect(toasts().at(-1)).toBe('修改成功。同事刚修改了价格、拍摄次数和产品、有效期，已为您保留')
  expect(stored('三次成长记录')).toMatchObject({
    falseBrowserNum: '77',
    serviceTerm: 9,
    shootings: shootings.slice(0, 2),
  })

  const second = await open(path)
  addRound(second.form.value)
  studio.loseAnswer('editSery', 2)
  await second.submit()
  await second.submit()
  expect([second.at(), stored('三次成长记录').shootings.length]).toEqual(['/priceManage', 3])

  const third = await open(path)
  removeRound(third.form.value, 2)
  studio.records.collection('packages').patch(id, { shootings })
  const saving = third.submit()
  await pressInBox('保留同事的')
  await saving
  expect(stored('三次成长记录').shootings).toEqual(shootings)
})

test.each(['保存我的', '保留同事的'])('with %s, a package costs what its contents were priced at', async (answer) => {
  const { id, seryPrice, shootings } = stored('三次成长记录')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  addRound(editor.form.value)
  const theirs = { seryPrice: Number(seryPrice) - 1000, shootings: shootings.slice(0, 2) }
  studio.records.collection('packages').patch(id, theirs)
  const saving = editor.submit()
  await settled()
  expect(document.body.textContent).toContain(`您：${seryPrice}元，同事：${theirs.seryPrice}元`)
  await pressInBox(answer)
  await saving
  const { seryPrice: price, shootings: rounds } = stored('三次成长记录')
  expect([price, rounds.length]).toEqual(answer === '保存我的' ? [seryPrice, 4] : [theirs.seryPrice, 2])
})

test('whoever goes on elsewhere while a package is saved stays there', async () => {
  const editor = await open(`/productLine/modificationProduct/${stored('三次成长记录').id}`)
  const release = studio.hold('editSery')
  const saving = editor.submit()
  await expect.poll(() => studio.sent('editSery')).toHaveLength(1)
  await editor.go('/home')
  await release()
  await saving
  expect([toasts().length, editor.at()]).toEqual([1, '/home'])
})

test('a new package whose answer is lost is added once, with what is typed after it', async () => {
  const editor = await open('/productLine/addProduct')
  Object.assign(editor.form.value, { seryName: '初夏', seryPrice: '899', imgUrls: ['/a.png'] })
  studio.loseAnswer('addSery', 2)
  let searches = 0
  const reconnect = studio.answer('sery/list', () => (searches++ ? Promise.reject(new TypeError('failed')) : undefined))
  await editor.submit()
  expect([editor.at(), stored('初夏').seryPrice]).toEqual(['/productLine/addProduct', 899])
  reconnect()
  editor.form.value.seryPrice = '999'
  addRound(editor.form.value)
  await editor.submit()
  expect(editor.at()).toBe('/priceManage')
  const packages = studio.records.collection('packages').where({ seryName: '初夏' })
  expect(packages).toMatchObject([{ seryPrice: 999, shootings: [{}, {}] }])
})

test('a package that was added without an answer is changed by its own id, not by that of its row', async () => {
  const editor = await open('/productLine/addProduct')
  Object.assign(editor.form.value, { seryName: '初夏', seryPrice: '899', imgUrls: ['/a.png'] })
  const rows = () => studio.records.collection('packages').where({ seryName: '初夏' })
  let searches = 0
  studio.answer('sery/list', () => {
    if (++searches === 2) return Promise.reject(new TypeError('failed'))
    const content = rows().map(({ id, seryName }) => ({ id: 99_999, seryId: id, seryName }))
    return Response.json({ code: 1, data: { pages: { content, totalElements: content.length } } })
  })
  studio.loseAnswer('addSery', 2)
  await editor.submit()
  editor.form.value.seryPrice = '999'
  await editor.submit()
  expect(rows()).toMatchObject([{ id: studio.sent<PackageForm>('editSery')[0]!.id, seryPrice: 999 }])
})

test('a copy is saved as a new package without the ids of its original', async () => {
  const original = stored('三次成长记录')
  const editor = await open(`/productLine/modificationProduct/${original.id}&status=1`)
  editor.form.value.seryName = '四季成长'
  await editor.submit()
  expect(stored('四季成长')).toMatchObject({ shootings: original.shootings })
  const [saved] = studio.sent<PackageForm>('addSery')
  expect(saved).not.toHaveProperty('id')
  const rows = saved!.seryGrowProducts.flatMap(({ seryProducts }) => seryProducts)
  expect(rows.map(({ id, seryId }) => [id, seryId])).toEqual(rows.map(() => [null, null]))
})

test('a package that could not be read is not saved over', async () => {
  const allow = studio.refuse('getSeryById', '服务正忙')
  const { id } = stored('三次成长记录')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  expect(editor.failed.value).toBe(true)
  allow()
  await editor.open()
  expect(editor.failed.value).toBe(false)
  expect(editor.form.value.seryName).toBe('三次成长记录')
})
