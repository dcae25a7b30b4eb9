import type { Page, PageRequest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'

const pageSize = 100

/** All questions of an attempt, which the services give page by page. */
export async function allQuestions<Row>(
  load: (page: PageRequest<'list'>) => Promise<CallResult<Page<Row, 'list'>>>,
): Promise<CallResult<Row[]>> {
  const rows: Row[] = []
  for (let pageNum = 1; ; pageNum++) {
    const result = await load({ pageNum, pageSize })
    const found = (result.ok && result.data.list) || []
    rows.push(...found)
    // some replies have no total
    const isWhole = !result.ok || found.length < pageSize || rows.length >= result.data.total
    if (isWhole) return mapData(result, () => rows)
  }
}
