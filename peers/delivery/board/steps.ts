import type { OrderRow } from '../../common/orders/orderRow'

type Text = { [Field in keyof OrderRow]: OrderRow[Field] extends string ? Field : never }[keyof OrderRow]

export interface Step {
  /** Rules name it by this; the numbers rise along the road. */
  step: number
  name: string
  /** The fields of a round's row that tell when it was done, when it is booked or planned, and who does it. */
  done: Text
  planned?: Text
  staff?: Text
}

// prettier-ignore
export const steps = {
  order: { step: 1, name: '开单', done: 'openOrderTime' },
  shooting: { step: 2, name: '拍摄', done: 'photographerUploadDate', planned: 'photographerDate', staff: 'photographer' },
  firstRetouch: { step: 3, name: '初修', done: 'beginnerUploadDate', planned: 'beginnerDate', staff: 'beginner' },
  selection: { step: 4, name: '选片', done: 'selectFinishDate', planned: 'selectDate', staff: 'selectner' },
  fineRetouch: { step: 5, name: '精修', done: 'refinerUploadDate', planned: 'refinerDate', staff: 'refiner' },
  fineLook: { step: 6, name: '精修看版', done: 'lookRefinerFinishDate', planned: 'lookRefinerDate', staff: 'lookRefiner' },
  design: { step: 7, name: '设计', done: 'designerUploadDate', planned: 'designerDate', staff: 'designer' },
  designLook: { step: 8, name: '设计看版', done: 'lookDesignerFinishDate', planned: 'lookDesignerDate', staff: 'lookDesigner' },
  sending: { step: 9, name: '发厂家', done: 'sendedTime', planned: 'predictSendedTime', staff: 'sendedName' },
  arrival: { step: 10, name: '到店', done: 'backTime', planned: 'predictBackTime', staff: 'sendedName' },
  pickup: { step: 11, name: '取件', done: 'takedTime', planned: 'bookingPickUp', staff: 'takedName' },
} satisfies Record<string, Step>

const road: Step[] = Object.values(steps)
export const stepNumbered = (number: unknown) => road.find(({ step }) => step === Number(number))

/** What a rule may start from, and what it may demand. The day of a shooting is the schedule's affair. */
export const startTypes = road.slice(0, -1).map(({ step, name }) => ({ step, name }))
export const endTypes = road.slice(1).map(({ step, name }) => ({ step, name, disabled: step === steps.shooting.step }))
