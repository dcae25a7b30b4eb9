import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@test/page'
import { signIn, usePeers } from '@test/peers'
import { canDrop, type CategoryNode, type TreeNode } from './categoryTree'
import ProductDialog from './ProductDialog.vue'
import type { Product } from './products.api'
import { useCategoryDialog } from './useCategoryDialog'
import { useProductCategories } from './useProductCategories'
import { useProductList } from './useProductList'

enableAutoUnmount(afterEach)

/** Answers in place of the peers. */
let answer: Parameters<typeof usePeers>[0]
beforeEach(() => {
  answer = undefined
  signIn(usePeers((request) => answer?.(request)).records)
})

const names = (rows: { productName: string }[]) => rows.map(({ productName }) => productName)

test('prices are compared as amounts', async () => {
  const { list } = useProductList()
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
  const record = { id: 1, productName: '星空圣经册', productPrice: '680.00', productTypeId: 1, barcode: '6901' }
  let saved: unknown
  answer = async (request) => {
    if (request.url.endsWith('getProductInfo/1')) return Response.json({ code: 1, data: record })
    if (request.url.endsWith('addProduct')) saved = await request.json()
    return undefined
  }
  const dialog = mount(ProductDialog, { props: { categories: useProductCategories() } })
  await dialog.vm.edit(record as unknown as Product)
  const name = document.querySelector<HTMLInputElement>('.el-dialog input')!
  await vi.waitFor(() => expect(name.value).toBe('星空圣经册'))
  name.value = '银河圣经册'
  name.dispatchEvent(new Event('input'))
  await flushPromises()
  document.querySelector<HTMLElement>('.el-dialog__footer .el-button--primary')!.click()
  await vi.waitFor(() => expect(dialog.emitted('saved')).toHaveLength(1))
  expect(saved).toEqual({ ...record, productName: '银河圣经册' })
})

async function openCategories() {
  const categories = useProductCategories()
  const dialog = useCategoryDialog(categories)
  await vi.waitFor(() => expect(dialog.tree.value).not.toEqual([]))
  const nodes = () =>
    dialog.tree.value.flatMap((category) => {
      const parent: TreeNode = { level: 1, data: category, parent: null }
      return [parent, ...category.children!.map((data) => ({ level: 2, data, parent }))]
    })
  const node = (label: string) => nodes().find(({ data }) => (data as CategoryNode).label.startsWith(label))!
  return { dialog, node }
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
  const { dialog, node } = await openCategories()
  const categoryOf = (label: string) => (node(label).parent!.data as CategoryNode).label
  answer = ({ url }) =>
    url.endsWith('addProductCategory') ? Response.json({ code: 0, msg: '类目正在盘点' }) : undefined
  await dialog.refile(node('圣经册'), node('摆台'))
  expect(toasts()).toContain('类目正在盘点')
  expect(categoryOf('圣经册')).toContain('未分类')

  answer = undefined
  await dialog.refile(node('圣经册'), node('拉米娜'))
  expect(toasts()).toContain('移入类目成功')
  await dialog.startAfresh()
  expect(categoryOf('圣经册')).toBe('放大照')
})
