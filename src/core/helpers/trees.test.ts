import { expect, it } from 'vitest'
import {
  listToTree,
  toCategoryOptions,
  toChannelOptions,
  toOrganizationOptions,
  toSelectableChannelOptions,
} from './trees'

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
  ]
  expect(listToTree(list)).toMatchObject([{ id: 1, _level: 1, children: [{ id: 2, _level: 2 }] }])
  expect(list.map(({ id }) => id)).toEqual([2, 1])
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

it('turns the trees of the servers into cascader options', () => {
  const tree = [
    { id: 1, name: '线上', type: 1, status: 0, subList: [{ id: 2, name: '抖音', type: '0', status: 1 }] },
    { id: 3, name: '空', type: 1, status: 1, subList: [] },
    { id: 4, name: '到店', type: 1, status: 1, subList: null },
  ]
  expect(toChannelOptions(tree)).toStrictEqual([
    { value: 1, label: '线上', children: [{ value: 2, label: '抖音', status: 1 }] },
    { value: 3, label: '空', children: [] },
    { value: 4, label: '到店', status: 1 },
  ])
  expect(toSelectableChannelOptions(tree)).toStrictEqual([
    { value: 1, label: '线上', children: [{ value: 2, label: '抖音', disabled: true }] },
    { value: 3, label: '空', children: [] },
    { value: 4, label: '到店', disabled: false },
  ])
  expect(toOrganizationOptions(tree)).toStrictEqual([
    { value: 1, label: '线上', type: 1, children: [{ value: 2, label: '抖音', type: '0' }] },
    { value: 3, label: '空', type: 1 },
    { value: 4, label: '到店', type: 1 },
  ])
  const categories = [{ id: 1, categoryName: '入门', children: [{ id: 2, categoryName: '登录', children: [] }] }]
  expect(toCategoryOptions(categories)).toStrictEqual([
    { value: 1, label: '入门', children: [{ value: 2, label: '登录' }] },
  ])
})
