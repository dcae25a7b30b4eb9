import { expect, test } from 'vitest'
import { readTold } from './told'

test('an answer keeps the fields that somebody has named, in a tree at every depth', () => {
  const cuts = readTold(`
tree/:  data(id names children+)
rows  data(list total)
rows  data(list(*))
`)
  const leaf = { id: 2, names: ['b'], children: null }
  const node = { id: 1, names: { own: 'a' }, children: [{ ...leaf, own: 1 }], own: 1 }
  expect(cuts('/api/tree/7')!({ code: 1, own: 1, data: [node] })).toEqual({
    code: 1,
    data: [{ id: 1, names: {}, children: [leaf] }],
  })
  const rows = { code: 1, data: { list: [node], total: 1 } }
  expect(cuts('/api/rows')!(rows)).toEqual(rows)
  expect(cuts('/api/other')).toBeUndefined()
})
