import type { BoardRow } from '../boards/guest'

/** A guest's further spots continue the row above. */
export const folded = (rows: readonly BoardRow[]) =>
  rows.map((row, place) => (row.orderNum === rows[place - 1]?.orderNum ? { ...row, isNotFirst: true } : row))

/** For each of these kinds of order in turn, one row an order. */
export const firstRowsOf = (orderTypes: readonly number[], rows: readonly BoardRow[]) =>
  orderTypes.flatMap((type) => rows.filter((row) => Number(row.orderType) === type && !row.isNotFirst))

const [child, family] = [0, 6]
const orderTypeNames = ['儿童', '婚纱', '孕妇', '写真', '服务', '爱婴', '全家福']

/** Families count among the children too. */
export const orderTypeCounts = (rows: readonly BoardRow[]) =>
  orderTypeNames.map((name, value) => {
    const counted = value === child ? [child, family] : [value]
    return { value, label: `${name}（${rows.filter((row) => counted.includes(Number(row.orderType))).length}）` }
  })

type Roles = [woman: string, man: string]
const parents: Roles = ['妈妈', '爸爸']
const adults: Roles = ['女士', '男士']
const rolesByOrderType: Partial<Record<string, Roles>> = {
  0: parents,
  1: ['新娘', '新郎'],
  2: ['孕妈', '准爸'],
  3: adults,
  4: ['客户1', '客户2'],
  5: parents,
  6: parents,
  8: adults,
  9: adults,
}

/** "林悦(新娘)" */
export function nameWithRole(row: BoardRow, person: 'customer' | 'spouse') {
  const name = row.isNotFirst ? '' : (row[`${person}Name`] ?? '')
  const role = rolesByOrderType[String(row.orderType)]?.[Number(row[`${person}Sex`]) === 1 ? 0 : 1]
  return name && role ? `${name}(${role})` : name
}
