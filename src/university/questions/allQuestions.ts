import type { Page, PageRequest } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { mapData, type CallResult } from '@/core/request'

const pageSize = 100

/** All questions of an attempt, which the services give page by page. */
export async function allQuestions<Row>(
  load: (page: PageRequest<'list'>) => Promise<CallResult<Page<Row, 'list'>>>,
): Promise<CallResult<Row[]>> {
  const rows: Row[] = []
  for (let pageNum = 1; ; pageNum++) {
    const result = await load({ pageNum, pageSize })
    if (!result.ok) return mapData(result, () => rows)
    const found = result.data?.list ?? []
    // some replies have no total, and some services send their last page again where there is no further one
    const isRepeated = found.length > 0 && isEqual(found, rows.slice(-found.length))
    if (!isRepeated) rows.push(...found)
    if (isRepeated || found.length < pageSize || rows.length >= result.data.total) return { ...result, data: rows }
  }
}
