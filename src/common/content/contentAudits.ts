import { asSeen, asTexts, codeTable, runAction, type List } from '@/core/blocks'
import type { RowAction } from '@/core/grid'
import { unsigned } from '@/core/helpers/isAlike'
import type { CallResult } from '@/core/request'
import * as codes from '@facts/content'

/** What stores offer to all is looked at first. */
export const contentAudits = codeTable(asTexts(codes.contentAudits), {
  waiting: { text: '未审核', color: 'info' },
  passed: { text: '审核通过', color: 'success' },
  refused: { text: '审核未通过', color: 'danger' },
})

/** What a verdict on a content is about: its words, its pictures and its state. Views and likes grow by themselves. */
export const judgedContent = (row: object) =>
  unsigned(
    JSON.stringify(row, (field, value: unknown) =>
      typeof value === 'number' && !/status$/i.test(field) ? undefined : value,
    ),
  )

type Decision = typeof contentAudits.codes.passed | typeof contentAudits.codes.refused

/** 不通过 and 通过 for what hasn't passed yet. Neither asks; both are about what the list shows. */
export function auditActions<Row extends { id: unknown; auditStatus?: number | string }>(
  list: List<Row>,
  send: (row: Row, auditStatus: Decision) => Promise<CallResult<unknown>>,
): RowAction<Row>[] {
  const { passed, refused } = contentAudits.codes
  const decide = (text: string, status: Decision, isDanger?: boolean): RowAction<Row> => ({
    text,
    isDanger,
    shown: ({ auditStatus }) => !contentAudits.is(auditStatus, 'passed'),
    run: (row) => runAction({ send: asSeen(list, [row], judgedContent, () => send(row, status)), after: list.reload }),
  })
  return [decide('不通过', refused, true), decide('通过', passed)]
}
