import { finishLook, lookQuestion, roundKeyOf } from '@/common/rounds'
import { runAction, useAnswer } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import type { KnownRight } from '@facts/rights'
import type { RowAction } from '../row-actions/rowAction'
import type { StageScreen } from '../stage-list/useStageList'
import LookChoice from './LookChoice.vue'
import { loadLooks, type LookKind } from './looks.api'

/** The button 看版完成; where the customer has several appointments it asks which. */
export function useFinishLook({ list }: StageScreen, kind: LookKind, right: KnownRight): RowAction {
  const choose = useAnswer(LookChoice)
  return {
    text: '看版完成',
    right,
    async run(row) {
      const finish = (arrangeSubId: number | '', question?: string) =>
        runAction({
          ask: question,
          send: () => finishLook(kind, { ...roundKeyOf(row), arrangeSubId }),
          okText: true,
          after: list.reload,
        })
      const result = await whileBusy(() => loadLooks(kind, row))
      if (!result.ok) return
      const looks = result.data ?? []
      await (looks.length > 1 ? choose({ looks, finish }) : finish('', lookQuestion(row)))
    },
  }
}
