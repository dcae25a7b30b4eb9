import { stageStates } from '../../../facts/orders'
import type { OrderRow } from './orderRow'

/** The `step` of all work on the photos: first retouch, fine retouch and design. */
export const digitalDesign = 15

const isDone = (status: string) => Number(status) === stageStates.done

const toRetouch = (row: OrderRow) => isDone(row.photographerStatus) && !isDone(row.beginnerStatus)
const toRefine = (row: OrderRow) => isDone(row.selectStatus) && !isDone(row.refinerStatus)
const toDesign = (row: OrderRow) => isDone(row.selectStatus) && !isDone(row.designerStatus)
const acceptedToDesign = (row: OrderRow) => isDone(row.lookRefinerStatus) && !isDone(row.designerStatus)

/** By `orderArrangeStatus`. Work is arranged once it has its staff and its time. */
export const workStates: Record<string, (row: OrderRow) => boolean> = {
  1: (row) => toRetouch(row) && !(row.beginner && row.beginnerDate),
  2: (row) => toRefine(row) && !(row.refiner && row.refinerDate),
  3: (row) => acceptedToDesign(row) && !(row.designer && row.designerDate),
  4: (row) => isDone(row.lookDesignerStatus) && !isDone(row.sendedStatus),
  5: (row) => toRetouch(row) && row.selectDate !== '',
  6: (row) => toRetouch(row) && row.selectDate === '',
  7: (row) => toRefine(row) && row.lookRefinerDate !== '',
  8: (row) => toRefine(row) && row.lookRefinerDate === '',
  9: (row) => toDesign(row) && row.lookDesignerDate !== '',
  10: (row) => toDesign(row) && row.lookDesignerDate === '',
  11: (row) => acceptedToDesign(row) && row.lookDesignerDate !== '',
  12: (row) => acceptedToDesign(row) && row.lookDesignerDate === '',
}
