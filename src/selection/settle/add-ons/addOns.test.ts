import { expect, test } from 'vitest'
import { openState, openStudio } from '@test/screen'
import { addRunningSelection } from '@test/settling'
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
