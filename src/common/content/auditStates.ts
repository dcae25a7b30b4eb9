import { asSeen, codeTable, runAction, type List } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'

/** What stores offer to all is looked at first. */
export const contentAudits = codeTable({
  waiting: { code: '0', text: '未审核', color: 'info' },
  passed: { code: '1', text: '审核通过', color: 'success' },
  refused: { code: '2', text: '审核未通过', color: 'danger' },
})

/** 不通过 and 通过 for what hasn't passed yet. Neither asks; both are about what the list shows. */
export function auditActions<Row extends { id: unknown; auditStatus?: number | string }>(
  list: List<Row>,
  send: (row: Row, auditStatus: '1' | '2') => Promise<CallResult<unknown>>,
): RowAction<Row>[] {
  const decide = (text: string, status: '1' | '2', isDanger?: boolean): RowAction<Row> => ({
    text,
    isDanger,
    shown: ({ auditStatus }) => !contentAudits.is(auditStatus, 'passed'),
    run: (row) => runAction({ send: asSeen(list, [row], () => send(row, status)), after: list.reload }),
  })
  return [decide('不通过', '2', true), decide('通过', '1')]
}
