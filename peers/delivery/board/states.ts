import { productStates, productStatusOf } from '../../common/delivery/progress'
import type { OrderRow } from '../../common/orders/orderRow'
import { stageStates, type OrderProduct } from '../../common/orders/records'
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
const table: [index: number, name: string, columnType: number, holds: Test, since: Step, awaits?: Step, booking?: BookingFlag][] = [
  [1, '已订单未预约', 28, inHouse(waiting('photographerStatus'), not(isBooked)), order, shooting],
  [2, '已预约未拍摄', 28, inHouse(waiting('photographerStatus'), isBooked), order, shooting],
  [3, '拍摄中', 29, inHouse(running('photographerStatus')), shooting, shooting],
  [4, '已拍摄未初修', 31, inHouse(shot, not(done('beginnerStatus'))), shooting, firstRetouch, selectionDay],
  [5, '已拍摄未选片', 31, inHouse(shot, waiting('selectStatus')), shooting, selection, selectionDay],
  [6, '已初修未选片', 31, inHouse(done('beginnerStatus'), waiting('selectStatus')), firstRetouch, selection, selectionDay],
  [7, '选片中', 31, inHouse(running('selectStatus')), selection, selection],
  [8, '已选片未精修', 32, inHouse(selected, not(done('refinerStatus'))), selection, fineRetouch, fineLookDay],
  [9, '已选片未设计', 34, inHouse(selected, not(done('designerStatus'))), selection, design, designLookDay],
  [10, '已精修未精修看版', 35, inHouse(done('refinerStatus'), waiting('lookRefinerStatus')), fineRetouch, fineLook, fineLookDay],
  [11, '精修看版中', 33, inHouse(...underWay('lookRefinerStatus')), fineLook, fineLook],
  [12, '已精修看版未设计', 34, inHouse(done('lookRefinerStatus'), not(done('designerStatus'))), fineLook, design, designLookDay],
  [13, '已设计未设计看版', 35, inHouse(done('designerStatus'), waiting('lookDesignerStatus')), design, designLook, designLookDay],
  [14, '设计看版中', 35, inHouse(...underWay('lookDesignerStatus')), designLook, designLook],
  [15, '已选片未发厂家', 74, inHouse(selected), selection, sending],
  [21, '已精修看版未发厂家', 75, inHouse(done('lookRefinerStatus')), fineLook, sending],
  [16, '已设计看版未发厂家', 75, inHouse(done('lookDesignerStatus')), designLook, sending],
  [17, '已发厂家', 36, someProduct(productStates.sent, productStates.reworked), sending, arrival],
  [18, '厂家发出', 37, someProduct(productStates.back, productStates.mailed), arrival, pickup],
  [19, '部分完成', 38, running('takedStatus'), arrival, pickup],
  [20, '全部完成', 76, done('takedStatus'), pickup],
]

/** In the order of the board's tabs. A round can be in several: not retouched, not designed and not sent at once. */
export const states = table.map(([index, name, columnType, holds, since, awaits, booking]): State => ({
  index,
  name,
  columnType,
  holds,
  since,
  awaits,
  booking,
}))

export const stateIndexed = (columnIndex: unknown) => states.find(({ index }) => index === Number(columnIndex))
