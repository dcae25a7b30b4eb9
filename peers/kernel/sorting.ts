export interface SortOrder {
  property: string
  direction: string
}

const byText = new Intl.Collator('zh-CN', { numeric: true }).compare
const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** Rows in the order that a request names; rows without the field come last either way. */
export function sortRows<T extends object>(
  rows: readonly T[],
  sort: SortOrder[] | null | undefined,
  fieldOf = (row: T, name: string): unknown => row[name as keyof T],
): T[] {
  const { property, direction } = sort?.[0] ?? {}
  if (!property || !direction) return [...rows]
  const sign = direction.toLowerCase() === 'desc' ? -1 : 1
  return rows.toSorted((first, second) => {
    const [one, other] = [fieldOf(first, property), fieldOf(second, property)]
    if (isEmpty(one) || isEmpty(other)) return Number(isEmpty(one)) - Number(isEmpty(other))
    const areNumbers = typeof one === 'number' && typeof other === 'number'
    return sign * (areNumbers ? one - other : byText(String(one), String(other)))
  })
}
