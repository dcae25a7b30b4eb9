import { expect, it } from 'vitest'
import { listToTree } from './trees'

interface Item {
  id: number
  sort?: number
  parentId?: number | string
}
const outline = (nodes: { id: number; children?: object[] }[]): string =>
  nodes.map(({ id, children }) => id + (children ? `(${outline(children as never)})` : '')).join(' ')

it('hangs records below their parents in the order of their sort numbers', () => {
  const list: Item[] = [
    { id: 1, sort: 2 },
    { id: 2, parentId: 1, sort: 1 },
    { id: 3, parentId: 2, sort: 0 },
  ]
  expect(listToTree(list)).toMatchObject([
    { id: 1, depth: 1, children: [{ id: 2, depth: 2, children: [{ depth: 3 }] }] },
  ])
  expect(list.map(({ id }) => id)).toEqual([3, 2, 1])
})

it.each<[string, Item[], string]>([
  [
    'ids as text and number',
    [
      { id: 5, sort: 1 },
      { id: 6, parentId: '5', sort: 2 },
    ],
    '5(6)',
  ],
  ['an unknown parent', [{ id: 1, parentId: 9, sort: 1 }], '1'],
  ['its own parent', [{ id: 1, parentId: 1, sort: 1 }], '1'],
  ['no sort number: last', [{ id: 1 }, { id: 2, sort: 3 }, { id: 3, sort: 1 }], '3 2 1'],
  [
    'a ring of parents: nobody is lost',
    [
      { id: 1, parentId: 2, sort: 1 },
      { id: 2, parentId: 1, sort: 2 },
      { id: 3, parentId: 2, sort: 3 },
    ],
    '1 2(3)',
  ],
])('arranges %s', (_case, list, expected) => expect(outline(listToTree(list))).toBe(expected))
