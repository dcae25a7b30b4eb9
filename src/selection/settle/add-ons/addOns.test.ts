import { expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { pressInBox, settled } from '@test/page'
import { openState, openStudio } from '@test/screen'
import { addRunningSelection } from '@test/settling'
import type { SelectionResult } from '../result.api'
import { useAddOns } from './useAddOns'

test('a sale whose answer got lost is not added again by a service that tells little of its sales', async () => {
  const { records, answer, sent } = openStudio({ as: '前台' })
  const { key, customer } = addRunningSelection(records)
  const known: object[] = []
  answer('getPickOrderTrades', () => Response.json({ code: 1, data: known }))
  const result = { info: undefined, order: undefined, reload: () => Promise.resolve(true) }
  const { state } = await openState(() => useAddOns(key, () => customer, result))

  Object.assign(state.form, { receivables: '380', addProduct: '摆台' })
  answer('addPickOrderTrade', () => {
    known.push({ id: 7 })
    return Promise.reject(new TypeError('fetch failed'))
  })
  await state.add()
  await state.add()
  expect(sent('addPickOrderTrade')).toHaveLength(1)
})

/** The sale form of a round with a product of 380 that nobody has asked money for. */
async function openOffer() {
  const { records, sent, refuse } = openStudio({ as: '前台' })
  const { key, customer } = addRunningSelection(records)
  const result = reactive({ info: { uncharged: [] } as unknown as SelectionResult, order: undefined, reload: vi.fn() })
  const { state } = await openState(() => useAddOns(key, () => customer, result))
  result.info.uncharged = [{ detailId: 5, productName: '圣经册', price: 380 }]
  await settled()
  return { state, result, sent, refuse }
}

test.each([
  ['another sale', '200', '加选 10 张', [], '另外收费'],
  ['a bundle', '300', '两件套', [5], '已包含在内'],
  ['a discount', '300', '圣经册', [5]],
  ['another name', '380', '相册一本', [5]],
  ['more beside it', '580', '圣经册、加选 10 张', [5]],
])('%s that is typed over the offer of a product charges it or leaves it to the next sale', async (...sale) => {
  const [, receivables, addProduct, detailIds, answer] = sale
  const { state, sent } = await openOffer()
  Object.assign(state.form, { receivables, addProduct })
  const adding = state.add()
  if (answer) await pressInBox(answer)
  await adding
  expect(sent('addPickOrderTrade')).toMatchObject([{ receivables: Number(receivables), detailIds }])
  expect(state.form).toMatchObject({ receivables: '380', addProduct: '圣经册' })
})

test('a product that is taken later joins the offer, but no sale that was typed; its tick stays', async () => {
  const { state, result, sent, refuse } = await openOffer()
  const shown = () => [state.form.receivables, state.form.addProduct, state.chosenIds]
  const take = async (productName: string, detailId: number) => {
    result.info.uncharged!.push({ detailId, productName, price: 100 })
    await settled()
    return shown()
  }
  const add = async (answer: string) => {
    const adding = state.add()
    await pressInBox(answer)
    await adding
    return sent('addPickOrderTrade').map(({ detailIds }) => detailIds)
  }
  expect(await take('摆台', 6)).toEqual(['480', '圣经册、摆台', [5, 6]])
  await take('相框', 7)
  state.form.addProduct = '两件套'
  result.info.uncharged!.pop()
  await settled()
  expect(shown()).toEqual(['480', '两件套', [5, 6]])
  state.chosenIds = [6]
  await settled()
  expect(shown()).toEqual(['100', '两件套', [6]])

  Object.assign(state.form, { receivables: '80', addProduct: '水晶摆台' })
  await take('水晶摆台', 7)
  expect(await take('水晶摆台', 8)).toEqual(['80', '水晶摆台', [6, 7, 8]])
  expect(await add('关闭此对话框')).toEqual([])
  refuse('addPickOrderTrade', '不能添加')
  expect(await add('另外收费')).toEqual([[7]])
  expect(shown()).toEqual(['80', '水晶摆台', [6, 7, 8]])
  state.chosenIds = [7]
  state.chosenIds = [6, 7]
  await state.add()
  expect(sent('addPickOrderTrade').at(-1)!.detailIds).toEqual([7, 6])
})
