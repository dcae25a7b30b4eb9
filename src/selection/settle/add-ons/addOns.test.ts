import { expect, test } from 'vitest'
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

test.each([
  ['another sale', '200', '加选 10 张', []],
  ['a discount', '300', '圣经册', [5]],
  ['another name', '380', '相册一本', [5]],
  ['more beside it', '580', '圣经册、加选 10 张', [5]],
])('%s that is typed over the offer of a product charges it or leaves it to the next sale', async (...sale) => {
  const [, receivables, addProduct, detailIds] = sale
  const { records, sent } = openStudio({ as: '前台' })
  const { key, customer } = addRunningSelection(records)
  const info = { uncharged: [{ detailId: 5, productName: '圣经册', price: 380 }] } as SelectionResult
  const result = { info, order: undefined, reload: () => Promise.resolve(true) }
  const { state } = await openState(() => useAddOns(key, () => customer, result))

  Object.assign(state.form, { receivables, addProduct })
  await state.add()
  expect(sent('addPickOrderTrade')).toMatchObject([{ receivables: Number(receivables), detailIds }])
  expect(state.form).toMatchObject({ receivables: '380', addProduct: '圣经册' })
})
