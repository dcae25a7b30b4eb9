import { stageState } from '@/common/order-lists'
import type { BookingKind } from '@/common/slots'
import { safeColour } from '@/core/fields'
import type { Board } from './boards'
import { isGuest, isPlace, type BoardRow } from './guest'

interface Marking {
  board: Board
  kind: BookingKind
  /** False while the store has switched that colour off. */
  marksArrears: boolean
}

/** The classes of a row; `GuestGrid` paints them. */
export function rowMarks(row: BoardRow, { board, kind, marksArrears }: Marking) {
  if (isPlace(row)) return [row.forbiddenId ? 'disabled-place' : 'free-place']
  const owes = Number(row.arrears) > 0
  if (safeColour(row.backColor))
    return ['coloured', ...(owes && board.marksArrearsOfColouredRows ? ['in-arrears'] : [])]
  if (owes && marksArrears) return ['in-arrears']
  return kind === 'shooting' && row.editPhotographerTime ? ['moved'] : []
}

/** The titles of the columns whose cells show how far a shooting is. */
export const stateTitles = ['拍摄日期', '时间', '拍摄状态']

const stateMarks: Record<string, string> = {
  [stageState.waiting]: 'not-shot',
  [stageState.running]: 'being-shot',
  [stageState.done]: 'shot',
}

export const stateMark = (row: BoardRow) =>
  isGuest(row) && !row.isNotFirst ? stateMarks[row.photographerStatus || stageState.waiting] : undefined
