import { expect, it } from 'vitest'
import {
  toCategoryOptions,
  toChannelOptions,
  toOrganisationOptions,
  toSelectableChannelOptions,
  withGone,
  withoutEmptyBranches,
  type TreeNode,
} from './treeOptions'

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
    { value: 3, label: '空', children: [], disabled: true },
    { value: 4, label: '到店', disabled: true },
  ])
  expect(toOrganisationOptions(tree)).toStrictEqual([
    { value: 1, label: '线上', type: 1, children: [{ value: 2, label: '抖音', type: '0' }] },
    { value: 3, label: '空', type: 1 },
    { value: 4, label: '到店', type: 1 },
  ])
  const categories = [{ id: 1, categoryName: '入门', children: [{ id: 2, categoryName: '登录', children: [] }] }]
  expect(toCategoryOptions(categories)).toStrictEqual([
    { value: 1, label: '入门', children: [{ value: 2, label: '登录' }] },
  ])
})

const outline = (nodes: TreeNode[]): string =>
  nodes.map(({ name, subList }) => name + (subList ? `(${outline(subList)})` : '')).join(' ')

it.each([[[]], [null], [undefined]])(
  'tells leaves from empty branches where nothing below is written as %j',
  (nothing) => {
    const node = (name: string, subList?: TreeNode[], type?: number): TreeNode => ({
      id: 1,
      name,
      type,
      subList: subList ?? nothing,
    })
    const outlineOf = (...tree: TreeNode[]) => outline(withoutEmptyBranches(tree))
    const staffOf = (...tree: TreeNode[]) => outline(withoutEmptyBranches(tree, 'staff'))
    expect(outlineOf(node('线上', [node('抖音'), node('美团')]), node('线下'))).toBe('线上(抖音 美团)')
    expect(outlineOf(node('婚纱'), node('写真'))).toBe('婚纱 写真')
    expect(outlineOf(node('平台', [node('小红书')], 2), node('线上', [node('抖音')], 1))).toBe(
      '平台(小红书) 线上(抖音)',
    )
    const department = (name: string, below?: TreeNode[]) => node(name, below, 1)
    expect(
      staffOf(
        department('门市部', [department('夜班'), department('早班', [node('王芳', undefined, 2)])]),
        department('财务部'),
        node('李强', undefined, 2),
      ),
    ).toBe('门市部(早班(王芳)) 李强')
    // not every service tells who is a person
    expect(staffOf(node('门市部', [node('王芳')]), node('李强'))).toBe('门市部(王芳) 李强')
    expect(
      toSelectableChannelOptions([
        { id: 1, name: '线上', subList: [{ id: 2, name: '抖音', status: 0, subList: nothing }] },
      ]),
    ).toMatchObject([{ children: [{ label: '抖音', disabled: true }] }])
  },
)

it('keeps chosen places that are gone in their tree', () => {
  const tree = [
    { value: 1, label: '采购', children: [{ value: 2, label: '道具' }] },
    { value: 3, label: '房租' },
  ]
  expect(withGone(tree, [[1, 2], [3]])).toEqual(tree)
  expect(withGone(tree, [[1, 4], [3, 5], [6]])).toEqual([
    {
      value: 1,
      label: '采购',
      children: [
        { value: 2, label: '道具' },
        { value: 4, label: '已停用' },
      ],
    },
    { value: 3, label: '房租', children: [{ value: 5, label: '已停用' }] },
    { value: 6, label: '已停用' },
  ])
  expect(withGone([], [[6]])).toEqual([])
})
