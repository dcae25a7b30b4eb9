import type { Page } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData, type CallResult } from '@/core/request'

/** The form of a record that a list was asked for alone. One that has gone since is told of, and can't be edited. */
export function firstRow<Row, Form>(result: CallResult<Page<Row>>, formOf: (row: Row) => Form): CallResult<Form> {
  const row = result.ok ? result.data?.content[0] : undefined
  if (row || !result.ok) return mapData(result, () => formOf(row!))
  toast.warning('该内容不存在或已删除')
  return { ok: false, why: 'refused', msg: '' }
}
