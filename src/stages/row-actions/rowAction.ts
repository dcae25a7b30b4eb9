import type { RowAction as Action } from '@/core/grid'
import type { StageRow } from '../stages'

/** A button of a stage list's rows. The list hands the row's order over to the next screen before it runs. */
export type RowAction<Row = StageRow> = Action<Row>
