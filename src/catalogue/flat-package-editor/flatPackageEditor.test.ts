import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, ref } from 'vue'
import type { ProductLine } from '@/common/packageRounds'
import type { ListedSpot } from '@/common/round-lines'
import { openPackageEditor } from '@test/packageEditor'
import { settled, toasts } from '@test/page'
import { openStudio, type Studio } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import type { FlatPackage } from '../package'
import { addSpot, blankPackage, removeSpot, toForm, type FlatForm } from './flatPackage'
import SpotsSection from './SpotsSection.vue'
import { useFlatPackageEditor } from './useFlatPackageEditor'

enableAutoUnmount(afterEach)

type Sent = FlatPackage & { delServiceIds?: number[] }
let studio: Studio
function openWeddingStore(options?: StudioOptions) {
  studio = openStudio({ as: 'nobody', ...options })
  studio.records.collection('clerks').patch(1, { storeId: 2 })
  studio.signIn()
}
beforeEach(() => openWeddingStore())

async function open(path: string) {
  let editor!: ReturnType<typeof useFlatPackageEditor>
  const component = defineComponent(() => {
    editor = useFlatPackageEditor(ref(null))
    return () => null
  })
  const { at } = await openPackageEditor(path, component)
  return {
    ...editor,
    at,
    async choose(dictName: string) {
      await editor.chooseKind(editor.kinds.rows.find((kind) => kind.dictName === dictName)!.id)
      await settled()
    },
  }
}
const stored = (seryName: string) => studio.records.collection('packages').where({ seryName })[0]!
const saves = /\/(add|edit|before)\w+$/
const pathsSent = () => studio.requests.flatMap(({ path }) => saves.exec(path)?.[0].slice(1) ?? [])
const draftNames = () => studio.sent('beforeSave').map(({ seryName }) => seryName)

const perSpot = { orderType: 0 }
const together = { orderType: 1 }
const spot = (id: number) => ({ id, scenicId: id, scenicName: `景点${id}`, isInSery: false }) as ListedSpot
const product = (productName: string) => ({ productName }) as ProductLine
function addedTo(form: FlatForm) {
  addSpot(form, spot(1), perSpot)
  return form
}
const namesIn = ({ productList }: FlatPackage) =>
  productList.map(({ products }) => products.map(({ productName }) => productName))

test('products of a spot that is taken out go to the last one, and with the last spot', () => {
  const form = blankPackage()
  for (const id of [1, 2, 3]) {
    addSpot(form, spot(id), perSpot)
    form.productList.at(-1)!.products.push(product(`产品${id}`))
  }
  expect(form.sorvaneSeryScenics[0]).toEqual({ id: 1, scenicId: 1, scenicName: '景点1' })
  removeSpot(form, 1, perSpot)
  expect(namesIn(form)).toEqual([['产品1'], ['产品3', '产品2']])
  removeSpot(form, 0, perSpot)
  removeSpot(form, 0, perSpot)
  expect(form.productList).toEqual([])

  const other = { ...blankPackage(), productList: [{ growNum: 1, products: [product('相册')] }] }
  addSpot(other, spot(1), together)
  removeSpot(other, 0, together)
  expect(namesIn(other)).toEqual([['相册']])
})

test.each<[string, Partial<FlatPackage>, string[][]]>([
  [
    'whose price kind is gone',
    { productList: [1, 2].map((growNum) => ({ growNum, products: [product('相册')] })) },
    [['相册'], ['相册']],
  ],
  [
    'that tells only the list of all products',
    { products: [product('相册'), product('摆台')] },
    [['相册', '摆台'], []],
  ],
])('a package %s keeps its products with its spots', (_, told, names) => {
  const sorvaneSeryScenics = [{ scenicName: '花房' }, { scenicName: '海边' }]
  expect(namesIn(toForm({ orderType: 0, sorvaneSeryScenics, ...told }))).toEqual(names)
  const [waiting] = namesIn(addedTo(toForm({ orderType: 0, ...told })))
  expect(waiting).toEqual(names.flat())
})

test('each service kind has a draft, which always gets what was typed last', async () => {
  const editor = await open('/productLine/addProduct')
  expect(editor.offeredKinds.value.map(({ dictName }) => dictName)).not.toContain('服务')
  await editor.choose('孕妇')
  addSpot(editor.form.value, spot(1), editor.kind.value!)
  addSpot(editor.form.value, spot(2), editor.kind.value!)
  editor.form.value.productList[1]!.products.push(product('相册'))
  await settled()

  studio.requests.length = 0
  const release = studio.hold('beforeSave')
  for (const seryName of ['初', '初夏', '初夏孕照']) {
    editor.form.value.seryName = seryName
    await settled()
  }
  expect(draftNames()).toEqual(['初'])
  const choosing = editor.choose('写真') // reads a draft only when the last one is written
  await release()
  await choosing
  expect(draftNames()).toEqual(['初', '初夏孕照'])
  expect(editor.form.value).toMatchObject({ sorvaneSeryScenics: [], productList: [{ products: [] }] })
  editor.form.value.seryName = '写真'
  await settled()

  await editor.choose('孕妇')
  expect(editor.form.value.seryName).toBe('初夏孕照')
  expect(namesIn(editor.form.value)).toEqual([[], ['相册']])
})

test('a new package is told what it lacks, saved, and begun anew', async () => {
  const editor = await open('/productLine/addProduct')
  await editor.choose('婚纱')
  const [type] = editor.kind.value!.dicts
  const { form } = editor
  const steps: [string, () => unknown][] = [
    ['预定金额不能大于套系金额', () => Object.assign(form.value, { seryPrice: '', advanceAmount: '' })],
    ['展示型图片(或图表)不能为空!', () => (form.value.imgUrls = ['/a.png'])],
    ['请选择套系类型', () => (form.value.seryTypeId = type!.id as number)],
    ['请输入套系名称', () => (form.value.seryName = '山海')],
    ['请输入套系价格', () => (form.value.seryPrice = '6000.5')],
    ['请输入预付定金', () => (form.value.advanceAmount = '600')],
    ['请添加拍摄次数再进行保存!', () => addSpot(form.value, spot(1), editor.kind.value!)],
  ]
  Object.assign(form.value, { seryPrice: '500', advanceAmount: '600' })
  for (const [message, mend] of steps) {
    await editor.submit()
    expect(toasts().at(-1)).toBe(message)
    mend()
  }
  const allow = studio.refuse('addSery', '服务正忙')
  await editor.submit()
  expect(form.value.seryName).toBe('山海')
  allow()
  await editor.submit()
  expect(editor.at()).toBe('/priceManage')
  expect(stored('山海')).toMatchObject({ seryPrice: 6000.5, shootings: [{ spots: [{ scenicName: '景点1' }] }] })
  await settled()
  expect(pathsSent().at(-1)).toBe('beforeSave')
  expect(studio.sent(saves).at(-1)).toMatchObject({ orderType: 1 })
  expect(studio.sent(saves).at(-1)).not.toHaveProperty('seryName')
})

test('a package is edited among the kinds that hold products as it does', async () => {
  const { id, shootings } = stored('白色誓言')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  const { form } = editor
  expect(editor.offeredKinds.value.map(({ dictName }) => dictName)).toEqual(['婚纱', '写真'])
  expect(form.value.productList).toHaveLength(1)
  expect(form.value.seryTypeId).toBe(stored('白色誓言').seryTypeIds[0])

  form.value.sorvaneSeryScenics[0]!.ruDi = 80
  form.value.productList[0]!.products.push(product('相框'))
  await editor.submit()
  expect(editor.at()).toBe('/priceManage')
  expect(pathsSent()).toEqual(['editSery'])
  const body = studio.sent<Sent>('editSery')[0]!
  expect(body).toMatchObject({ id, seryId: 1, orderType: 1, parentTypeCode: 'WEDDINGPHOTO', seryRelations: [] })
  expect(body.seryRelationIds).toHaveLength(3)
  expect(body).not.toHaveProperty('bottomEntryNum') // nobody entered one
  expect(stored('白色誓言').shootings).toHaveLength(shootings.length)
})

test('what a colleague changes in a package meanwhile stays, also when an answer is lost', async () => {
  openWeddingStore({ keepsKeys: true })
  const { id, shootings } = stored('白色誓言')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  editor.form.value.productList[0]!.products.push(product('相框'))
  studio.records.collection('packages').patch(id, { serviceTerm: 9 })
  studio.loseAnswer('editSery', 2)
  await editor.submit()
  await editor.submit()
  expect([editor.at(), toasts().at(-1)]).toEqual(['/priceManage', '修改成功'])
  const { serviceTerm, shootings: saved } = stored('白色誓言')
  const productsIn = (all: typeof shootings) => all.flatMap(({ products }) => products).length
  expect([serviceTerm, productsIn(saved) - productsIn(shootings)]).toEqual([9, 1])
})

test('only products that the stored package had and has no more are told as removed', async () => {
  const { id } = stored('白色誓言')
  const editor = await open(`/productLine/modificationProduct/${id}`)
  const { products } = editor.form.value.productList[0]!
  const [removed, putBack] = products.splice(0, 2)
  products.push({ ...putBack! })
  await editor.submit()
  expect(studio.sent<Sent>('editSery')[0]!.delServiceIds).toEqual([removed!.id])
})

test('a copy becomes a package of its own', async () => {
  const { id } = stored('白色誓言')
  const editor = await open(`/productLine/modificationProduct/${id}&status=1`)
  editor.form.value.productList[0]!.products.pop()
  await editor.choose('写真')
  expect(editor.form.value.seryTypeId).toBe('')
  editor.form.value.seryTypeId = editor.kind.value!.dicts[0]!.id as number
  editor.form.value.seryName = '白色誓言写真'
  await editor.submit()
  expect(pathsSent()).toEqual(['addSery'])
  expect(studio.sent('addSery')[0]).not.toHaveProperty('id')
  expect(studio.sent('addSery')[0]).toMatchObject({ delServiceIds: [] })
  expect(stored('白色誓言写真').id).not.toBe(id)
  expect(stored('白色誓言').seryName).toBe('白色誓言')
})

test('a lost save is found among all packages, for this service isn’t known to search them by name', async () => {
  const editor = await open(`/productLine/modificationProduct/${stored('白色誓言').id}&status=1`)
  const others = Array.from({ length: 150 }, (_, place) => ({ seryId: place + 9000, seryName: `套系${place}` }))
  studio.answer('sery/list', ({ data }) => {
    const added = studio.records.collection('packages').where({ seryName: '白色誓言二' })
    const content = [...others, ...added.map(({ id, seryName }) => ({ seryId: id, seryName }))]
    return Response.json({ code: 1, data: { content: content.slice(0, Number(data.pageSize)), totalElements: 151 } })
  })
  editor.form.value.seryName = '白色誓言二'
  studio.loseAnswer('addSery')
  await editor.submit()
  expect(editor.at()).toBe('/priceManage')
})

test('counts take digits only; a stored -1 for all photos stays', async () => {
  const form = blankPackage()
  form.sorvaneSeryScenics = [{ scenicId: 1, scenicName: '教堂', ruDi: -1 }]
  const kind = { id: 1, dictName: '婚纱', dictCode: 'WEDDINGPHOTO', orderType: 1, dicts: [] }
  const section = mount(SpotsSection, { props: { modelValue: form, kind } })
  await vi.waitFor(() => expect(section.findAll('tbody input')).toHaveLength(6))
  const [price, , ruDi, refinedNum] = section.findAll('tbody input')
  await ruDi!.trigger('blur')
  await price!.setValue('12.345')
  await refinedNum!.setValue('3a')
  await refinedNum!.trigger('blur')
  expect(form.sorvaneSeryScenics[0]).toMatchObject({ ruDi: -1, scenicPrice: 12.34, refinedNum: 3 })
})
