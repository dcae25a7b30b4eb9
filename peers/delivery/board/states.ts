import { boardTabs } from '../../../facts/columns/processBoard'
import { productStates, stageStates } from '../../../facts/orders'
import { productStatusOf } from '../../common/delivery/progress'
import type { OrderRow } from '../../common/orders/orderRow'
import type { OrderProduct } from '../../common/orders/records'
import { steps, type Step } from './steps'

export type BookingFlag = 'isArrangeSelectDate' | 'isArrangeLookRefinerDate' | 'isArrangeLookDesignerDate'

/** The appointment that each flag asks about. */
export const bookings = {
  isArrangeSelectDate: 'selectDate',
  isArrangeLookRefinerDate: 'lookRefinerDate',
  isArrangeLookDesignerDate: 'lookDesignerDate',
} as const satisfies Record<BookingFlag, keyof OrderRow>

export interface State {
  /** `columnIndex` */
  index: number
  name: string
  columnType: number
  holds: (row: OrderRow, products: readonly OrderProduct[]) => boolean
  /** The step with which a round comes into it, and the one that it waits for. */
  since: Step
  awaits?: Step
  booking?: BookingFlag
}

type Status = Extract<keyof OrderRow, `${string}Status`>
type Test = State['holds']

const is =
  (state: number) =>
  (field: Status): Test =>
  (row) =>
    Number(row[field]) === state
const waiting = is(stageStates.waiting)
const running = is(stageStates.running)
const done = is(stageStates.done)
const not =
  (test: Test): Test =>
  (...round) =>
    !test(...round)
/** A look goes to and fro between staff and customer, under two codes. */
const underWay = (field: Status) => [not(waiting(field)), not(done(field))]

/** Steps may be skipped: a round whose products have all left waits for none of the earlier ones. */
const inHouse =
  (...tests: Test[]): Test =>
  (...round) =>
    [not(done('sendedStatus')), not(done('takedStatus')), ...tests].every((test) => test(...round))
const someProduct =
  (...wanted: number[]): Test =>
  (_, products) =>
    products.some((product) => wanted.includes(productStatusOf(product)))

const isBooked: Test = ({ photographerDate }) => photographerDate !== ''
const shot = done('photographerStatus')
const selected = done('selectStatus')
const {
  order,
  shooting,
  firstRetouch,
  selection,
  fineRetouch,
  fineLook,
  design,
  designLook,
  sending,
  arrival,
  pickup,
} = steps
const [selectionDay, fineLookDay, designLookDay] = Object.keys(bookings) as BookingFlag[]

// prettier-ignore
const table: [index: number, columnType: number, holds: Test, since: Step, awaits?: Step, booking?: BookingFlag][] = [
  [1, 28, inHouse(waiting('photographerStatus'), not(isBooked)), order, shooting],
  [2, 28, inHouse(waiting('photographerStatus'), isBooked), order, shooting],
  [3, 29, inHouse(running('photographerStatus')), shooting, shooting],
  [4, 31, inHouse(shot, not(done('beginnerStatus'))), shooting, firstRetouch, selectionDay],
  [5, 31, inHouse(shot, waiting('selectStatus')), shooting, selection, selectionDay],
  [6, 31, inHouse(done('beginnerStatus'), waiting('selectStatus')), firstRetouch, selection, selectionDay],
  [7, 31, inHouse(running('selectStatus')), selection, selection],
  [8, 32, inHouse(selected, not(done('refinerStatus'))), selection, fineRetouch, fineLookDay],
  [9, 34, inHouse(selected, not(done('designerStatus'))), selection, design, designLookDay],
  [10, 35, inHouse(done('refinerStatus'), waiting('lookRefinerStatus')), fineRetouch, fineLook, fineLookDay],
  [11, 33, inHouse(...underWay('lookRefinerStatus')), fineLook, fineLook],
  [12, 34, inHouse(done('lookRefinerStatus'), not(done('designerStatus'))), fineLook, design, designLookDay],
  [13, 35, inHouse(done('designerStatus'), waiting('lookDesignerStatus')), design, designLook, designLookDay],
  [14, 35, inHouse(...underWay('lookDesignerStatus')), designLook, designLook],
  [15, 74, inHouse(selected), selection, sending],
  [21, 75, inHouse(done('lookRefinerStatus')), fineLook, sending],
  [16, 75, inHouse(done('lookDesignerStatus')), designLook, sending],
  [17, 36, someProduct(productStates.sent, productStates.reworked), sending, arrival],
  [18, 37, someProduct(productStates.inStore, productStates.mailed), arrival, pickup],
  [19, 38, running('takedStatus'), arrival, pickup],
  [20, 76, done('takedStatus'), pickup],
]

/** In the order of the board's tabs. A round can be in several: not retouched, not designed and not sent at once. */
export const states = table.map(([index, columnType, holds, since, awaits, booking]): State => ({
  index,
  name: boardTabs[`state${index}`]!,
  columnType,
  holds,
  since,
  awaits,
  booking,
}))

export const stateIndexed = (columnIndex: unknown) => states.find(({ index }) => index === Number(columnIndex))
