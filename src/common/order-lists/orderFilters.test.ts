import { expect, test } from 'vitest'
import { buildOrderFilters } from './orderFilters'

test('a later source replaces an earlier one, and an option filters by all its fields', () => {
  const seryName = (seryId: number) => ({ seryName: [{ seryName: `套系${seryId}`, seryId }] })
  const { filters } = buildOrderFilters([seryName(1), seryName(2)])
  expect(filters.seryName).toMatchObject([
    {
      label: '套系2',
      value: [
        { key: 'seryName', val: '套系2' },
        { key: 'seryId', val: 2 },
      ],
    },
  ])
  const filled = Object.entries(filters).filter(([, options]) => options.length === 3)
  expect(filled.map(([name]) => name)).toEqual([
    'orderSource',
    'photographerStatus',
    'beginnerStatus',
    'selectStatus',
    'refinerStatus',
    'designerStatus',
  ])
})
