import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { tick, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { ProductPicker, productTypeOptions, type PickedProduct } from '.'
import { useProductChoice } from './useProductChoice'

beforeEach(() => void openStudio())

const names = (lines: { productName: string }[]) => lines.map(({ productName }) => productName)

test('a product can be chosen several times, and stays chosen whatever is searched after', async () => {
  const choice = useProductChoice()
  choice.searchText.value = '水晶'
  await choice.offers.reload()
  const found = names(choice.offers.rows)
  expect(found).toEqual([...found].sort((a, b) => a.localeCompare(b, 'zh-CN')))
  const [first] = choice.offers.rows
  choice.add([first!])
  choice.add([first!])

  choice.searchText.value = '圣经册'
  const slow = choice.offers.reload()
  choice.searchText.value = 'U 盘'
  await Promise.all([choice.offers.reload(), slow])
  expect(names(choice.offers.rows)).toEqual(['木盒 U 盘', '水晶 U 盘'])
  expect(names(choice.chosen.value)).toEqual([found[0], found[0]])
  choice.remove([choice.chosen.value[0]!])
  expect(choice.chosen.value).toHaveLength(1)
})

test('a product without a name keeps none of the others away', async () => {
  const found = [{ productName: '圣经册' }, { productName: null }, {}]
  openStudio().answer('product/getList', { code: 1, data: found })
  const { offers } = useProductChoice()
  await offers.reload()
  expect(names(offers.rows)).toEqual(['', '', '圣经册'])
})

test('the dialog hands over lines for a package or an order', async () => {
  const { page: dialog } = await openScreen(ProductPicker)
  const linesOf = (name: string) =>
    [...document.querySelectorAll('.grid-row')].filter(({ textContent }) => textContent?.includes(name))
  await vi.waitFor(() => expect(linesOf('3D 手足印')).toHaveLength(1))
  async function move(line: Element | undefined) {
    line!.querySelector('td:nth-child(3)')!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
    await flushPromises()
  }
  await move(linesOf('3D 手足印')[0])
  await move(linesOf('3D 手足印')[1]) // and back
  const confirm = document.querySelector<HTMLElement>('.el-dialog__footer .el-button--primary')!
  confirm.click()
  expect(toasts()).toContain('没有选中的产品')
  expect(dialog.emitted()).toEqual({})

  await tick('3D 手足印') // and moved over by itself
  await move(linesOf('3D 手足印')[0])
  await tick('芭蕾纱裙') // and not yet moved over
  confirm.click()
  const [[[product, ...others]]] = dialog.emitted('answer') as [[PickedProduct[]]]
  expect(others).toMatchObject([{ name: '芭蕾纱裙' }])
  expect(product).toMatchObject({
    name: '3D 手足印',
    productPrice: '368.00',
    pnumber: '10 寸',
    productNum: 1,
    source: 1,
    moneyAffiliation: 1,
    storeId: 1,
  })
})

test('empty categories are no choice, nor is 未分类 once all types are filed', () => {
  const options = productTypeOptions({
    categoryList: [
      { id: 1, categoryName: '相册', innerCount: 1, productTypes: [{ productTypeId: 7, productType: '圣经册' }] },
      { id: 2, categoryName: '礼品', innerCount: 0, productTypes: [] },
    ],
    productTypes: [],
  })
  expect(options).toEqual([{ value: 1, label: '相册', children: [{ value: 7, label: '圣经册' }] }])
})
