import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { findProducts, type PickedProduct } from '@/common/products'
import type { ListedSpot } from '@/common/round-lines'
import { settled, toasts } from '@test/page'
import { openState, openStudio } from '@test/screen'
import { addSpot, flatProductLine } from './flatPackage'
import { useFlatPackageEditor } from './useFlatPackageEditor'

async function openNewPackage() {
  const { records, signIn } = openStudio({ as: 'nobody' })
  records.collection('clerks').patch(1, { storeId: 2 }) // the wedding store
  signIn()
  const opened = await openState(() => useFlatPackageEditor(ref(null)))
  const { state: editor } = opened
  const choose = (name: string) => editor.chooseKind(editor.kinds.rows.find(({ dictName }) => dictName === name)!.id)
  return { ...opened, editor, choose }
}

test.each([
  ['婚纱', 'id'],
  ['孕妇', 'productId'],
] as const)('a product added to a package of kind %s is named by its %s', async (kind, naming) => {
  const { editor, choose, sent } = await openNewPackage()
  await choose(kind)
  const found = await findProducts('', [])
  const product = (found.ok && found.data?.[0]) as PickedProduct
  expect(product.id).not.toBe(product.productId)

  const { id, productName: name, pNumber: pnumber } = product
  addSpot(editor.form.value, { id: 4, scenicName: '教堂' } as ListedSpot, editor.kind.value!)
  editor.form.value.sorvaneSeryScenics[0]!.refinedNum = 30
  editor.form.value.productList[0]!.products.push(flatProductLine({ ...product, name, pnumber }))
  await settled()
  const draft = sent('beforeSave').at(-1)
  expect(draft).toMatchObject({
    sorvaneSeryScenics: [{ id: 4, scenicId: 4 }],
    productList: [{ products: [{ id, name, pnumber, productId: product[naming] }] }],
  })
  expect(draft).not.toHaveProperty('refinedNum')
})

test('the kind chosen last is shown, however late the draft of an earlier one comes', async () => {
  const { editor, choose, hold, sent } = await openNewPackage()
  await choose('孕妇')
  editor.form.value.seryName = '初夏孕照'
  await settled()
  await choose('婚纱')

  const release = hold('getSeryViewImgs') // only the stored draft asks for them
  const slow = choose('孕妇')
  await vi.waitFor(() => expect(sent('getSeryViewImgs')).toHaveLength(1))
  await choose('写真')
  await release()
  await slow
  expect([editor.kind.value!.dictName, editor.loading.value]).toEqual(['写真', false])
})

test('a draft that cannot be read leaves the form usable, and is not written over', async () => {
  const { editor, choose, refuse, sent } = await openNewPackage()
  refuse('getBeforeSave', '服务正忙')
  await choose('孕妇')
  expect(toasts()).toContain('服务正忙')
  expect([editor.kind.value?.dictName, editor.loading.value]).toEqual(['孕妇', false])
  editor.form.value.seryName = '初夏孕照'
  await settled()
  expect(sent('beforeSave')).toEqual([])
})
