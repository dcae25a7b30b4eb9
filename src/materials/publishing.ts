import { asSeen, codeTable, runAction, type List } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'

/** Whether customers see it. */
export const publishStates = codeTable([
  { code: '0', text: '未发布', color: 'info' },
  { code: '1', text: '已发布', color: 'success' },
  { code: '2', text: '已下架', color: 'danger' },
])

/** 发布, or 下架 for what is published, as the list shows it. Neither asks; a state that is none of `states` offers none. */
export function publishAction<
  Row extends { id: unknown; status?: number | string | null },
  Code extends number | string,
>(
  list: List<Row>,
  states: { entries: readonly { code: number | string }[] },
  [published, takenDown]: [published: Code, takenDown: Code],
  send: (row: Row, status: Code) => Promise<CallResult<unknown>>,
): RowAction<Row> {
  const isIn = ({ status }: Row, state: number | string) => String(status) === String(state)
  return {
    text: (row) => (isIn(row, published) ? '下架' : '发布'),
    shown: (row) => states.entries.some(({ code }) => isIn(row, code)),
    run(row) {
      const status = isIn(row, published) ? takenDown : published
      return runAction({ send: asSeen(list, [row], () => send(row, status)), after: list.reload })
    },
  }
}
