import { codeTable, runAction } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'

/** What stores offer to all is looked at first. */
export const contentAudits = codeTable([
  { code: '0', text: '未审核', color: 'info' },
  { code: '1', text: '审核通过', color: 'success' },
  { code: '2', text: '审核未通过', color: 'danger' },
])

/** 不通过 and 通过 for what hasn't passed yet. Neither asks. */
export function auditActions<Row extends { auditStatus?: number | string }>(
  send: (row: Row, auditStatus: '1' | '2') => Promise<CallResult<unknown>>,
  after: () => unknown,
): RowAction<Row>[] {
  const decide = (text: string, status: '1' | '2', isDanger?: boolean): RowAction<Row> => ({
    text,
    isDanger,
    shown: ({ auditStatus }) => !contentAudits.is(auditStatus, '1'),
    run: (row) => runAction({ send: () => send(row, status), after }),
  })
  return [decide('不通过', '2', true), decide('通过', '1')]
}
