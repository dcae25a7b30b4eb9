import { judgedContent } from '@/common/content'
import { asSeen, codeTable, runAction, type CodeOf, type List } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import type { CallResult } from '@/core/request'
import * as codes from '@facts/content'

/** Whether customers see it. */
export const publishStates = codeTable(codes.publishStates, {
  draft: { text: '未发布', color: 'info' },
  published: { text: '已发布', color: 'success' },
  takenDown: { text: '已下架', color: 'danger' },
})
export type PublishState = CodeOf<typeof publishStates>

/** 发布, or 下架 for what is published, as the list shows it. Neither asks; a state that is none of `states` offers none. */
export function publishAction<
  Row extends { id: unknown; status?: number | string | null },
  Code extends number | string,
>(
  list: List<Row>,
  states: { has: (code: unknown) => boolean; codes: { published: Code; takenDown: Code } },
  send: (row: Row, status: Code) => Promise<CallResult<unknown>>,
): RowAction<Row> {
  const { published, takenDown } = states.codes
  const isPublished = ({ status }: Row) => String(status) === String(published)
  return {
    text: (row) => (isPublished(row) ? '下架' : '发布'),
    shown: ({ status }) => states.has(status),
    run(row) {
      const status = isPublished(row) ? takenDown : published
      return runAction({ send: asSeen(list, [row], judgedContent, () => send(row, status)), after: list.reload })
    },
  }
}
