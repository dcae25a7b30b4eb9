import { expect, test } from 'vitest'
import { deleteFactory } from '@/common/products'
import { field, press, settled, toasts, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { canDrop, type CategoryNode, type TreeNode } from './categoryTree'
import ProductDialog from './ProductDialog.vue'
import { deleteProductType, type Product } from './products.api'
import { useCategoryDialog } from './useCategoryDialog'
import { useProductCategories } from './useProductCategories'
import { useProductList } from './useProductList'

const names = (rows: { productName: string }[]) => rows.map(({ productName }) => productName)

test('prices are compared as amounts', async () => {
  const { list } = (await openState(useProductList)).state
  Object.assign(list.query, { lowPrice: '20', hightPrice: '100' })
  await list.search()
  expect(names(list.rows)).toContain('照片抱枕')
  const found = list.total
  Object.assign(list.query, { lowPrice: '100', hightPrice: '20' })
  await list.search()
  expect(toasts()).toContain('最大金额不能小于最小金额')
  expect(list.total).toBe(found)
  Object.assign(list.query, { lowPrice: '1300', hightPrice: '' })
  await list.search()
  expect(names(list.rows)).toEqual(['手绘宝宝油画'])
})

test('an edited product goes back with what the form does not show', async () => {
  const record = { productName: '星空圣经册', productPrice: '680.00', productTypeId: 1, barcode: '6901' }
  const { answer, sent } = openStudio()
  answer('getProductInfo/1', { code: 1, data: record })
  const { list } = useProductList()
  const { page } = await openScreen(ProductDialog, { props: { categories: useProductCategories(), list } })
  await page.vm.edit({ ...record, id: 1 } as unknown as Product)
  await settled()
  expect(field('产品名称').value).toBe('星空圣经册')
  await type('产品名称', '银河圣经册')
  await press('确定')
  expect(list.rows).not.toEqual([])
  expect(sent('addProduct')).toEqual([{ ...record, id: 1, productName: '银河圣经册' }])
})

test('a category without types keeps its name, and a type or a factory its products', async () => {
  const { answer, sent, records, cutOff } = openStudio()
  const product = records.collection('products').where({ storeId: 1 })[0]!
  const categoryList = [{ id: 9, categoryName: '礼品', innerCount: 0, productTypes: [] }]
  answer('getProductCategory', { code: 1, data: { categoryList, productTypes: [] } })
  answer(`getProductInfo/${product.id}`, { code: 1, data: { ...product, categoryId: 9 } })
  const { page } = await openScreen(ProductDialog, {
    props: { categories: useProductCategories(), list: useProductList().list },
  })
  await page.vm.edit(product as unknown as Product)
  await settled()
  expect(field('产品类目').closest('.el-form-item')!.textContent).toContain('礼品')

  await deleteProductType(product.productTypeId as number)
  expect(toasts().at(-1)).toMatch(/^该类型下还有 \d+ 个产品，不能删除$/)
  expect(sent(/dict\/del/)).toEqual([])
  await deleteFactory(product.factoryId as number)
  expect(toasts().at(-1)).toMatch(/^还有 \d+ 个产品由该厂家制作，不能删除$/)
  expect(sent('factory/delete')).toEqual([])

  cutOff('product/getList') // nobody knows
  await deleteProductType(product.productTypeId as number)
  expect(sent(/dict\/del/)).toEqual([])
})

async function openCategories() {
  const { state: dialog, refuse } = await openState(() => useCategoryDialog(useProductCategories()))
  const nodes = () =>
    dialog.tree.value.flatMap((category) => {
      const parent: TreeNode = { level: 1, data: category, parent: null }
      return [parent, ...category.children!.map((data) => ({ level: 2, data, parent }))]
    })
  const node = (label: string) => nodes().find(({ data }) => (data as CategoryNode).label.startsWith(label))!
  return { dialog, node, refuse }
}

test('types are dropped into a category or before another type, and never out of all categories', async () => {
  const { node } = await openCategories()
  const places = ['prev', 'inner', 'next'] as const
  const allowed = (dragged: string, target: string) =>
    places.filter((place) => canDrop(node(dragged), node(target), place))
  expect({
    'a category': [...allowed('相册', '摆台'), ...allowed('相册', '拉米娜')],
    'into a category': allowed('圣经册', '摆台'),
    'before a type': allowed('圣经册', '拉米娜'),
    'out of its category': [...allowed('圣经册', '未分类'), ...allowed('圣经册', '包装')],
    'within the unfiled ones': allowed('包装', '相框配件'),
    'an unfiled one into a category': allowed('包装', '节日礼品'),
  }).toEqual({
    'a category': [],
    'into a category': ['inner'],
    'before a type': ['prev'],
    'out of its category': [],
    'within the unfiled ones': ['prev'],
    'an unfiled one into a category': ['inner'],
  })
})

test('a move that fails half-way shows where the type is now', async () => {
  const { dialog, node, refuse } = await openCategories()
  const categoryOf = (label: string) => (node(label).parent!.data as CategoryNode).label
  const allow = refuse('addProductCategory', '类目正在盘点')
  await dialog.refile(node('圣经册'), node('摆台'))
  expect(toasts()).toContain('类目正在盘点')
  expect(categoryOf('圣经册')).toContain('未分类')

  allow()
  await dialog.refile(node('圣经册'), node('拉米娜'))
  expect(toasts()).toContain('移入类目成功')
  await dialog.startAfresh()
  expect(categoryOf('圣经册')).toBe('放大照')
})
