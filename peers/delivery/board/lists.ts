import type { BoardRow } from '../../../src/delivery/process-board/board.api'
import { listed } from '../../common/orders/lists'
import { keepSheet } from '../../common/sheets'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { shownColumns } from '../../lists/columnSettings'
import { processBoardPage } from './menu'
import { findRounds, rowsIn, type BoardQuery } from './rows'
import { stateIndexed, states, type State } from './states'

type BoardCall = Call<BoardQuery>
type Handler = Parameters<typeof route<BoardQuery>>[3]

/** For the calls that are about the state which their query names. */
const inState =
  (answer: (call: BoardCall, state: State) => ReturnType<Handler>): Handler =>
  (call) => {
    const state = stateIndexed(call.body.columnIndex)
    return state ? answer(call, state) : refuse('没有这个流程状态')
  }

const rowsOf = (call: BoardCall, state: State) => rowsIn(call, findRounds(call, call.body), state, call.body)

function list(call: BoardCall, state: State) {
  const page = pageOf(rowsOf(call, state), call.body)
  return ok({ ...page, content: listed(call, page.content) satisfies BoardRow[] })
}

function countStates(call: BoardCall) {
  const rounds = findRounds(call, call.body)
  return ok(Object.fromEntries(states.map((state) => [state.index, rowsIn(call, rounds, state, call.body).length])))
}

/** Counts the rounds whose next appointment is booked, then the others. */
function countHalves(call: BoardCall, state: State) {
  const { booking } = state
  if (!booking) return ok([])
  const rounds = findRounds(call, call.body)
  return ok([1, 0].map((flag) => rowsIn(call, rounds, state, { ...call.body, [booking]: flag }).length))
}

async function exportState(call: BoardCall, state: State) {
  const rows = listed(call, rowsOf(call, state))
  if (!rows.length) return refuse('没有可导出的数据')
  const columns = shownColumns(call, 'order', state.columnType)
  return ok(await keepSheet(call, `${state.name}_${today()}`, columns, rows))
}

export const boardEndpoints = [
  route('post', 'process/getOrderList', processBoardPage, inState(list)),
  route('post', 'process/getOrderListCount', processBoardPage, countStates),
  route('post', 'process/getOrderListChildCount', processBoardPage, inState(countHalves)),
  route('post', 'process/exportList', 'processBoard_export', inState(exportState)),
]
