import { findProducts } from '@/common/products'
import { useList } from '@/core/blocks'
import type { BoardRow } from './guest'
import { useSeen } from './useSeen'

/** The services in the rows, as the heading 服务内容 filters by them. A row may tell the name of its product alone. */
export function useServiceNames(rows: () => BoardRow[]) {
  const isNameOnly = ({ serviceId, productId }: BoardRow) => Boolean(serviceId && !productId)
  const products = useList(() => findProducts('', []), { when: () => rows().some(isNameOnly) })
  const idOf = (name: unknown) => products.rows.find(({ productName }) => productName === name)?.id
  const numbered = () => rows().map((row) => (isNameOnly(row) ? { ...row, productId: idOf(row.serviceName) } : row))
  return useSeen(numbered, 'serviceName', 'productId')
}
