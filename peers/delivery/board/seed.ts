import { stageStates } from '../../../facts/orders'
import { photoStages } from '../../../facts/photos'
import { appointmentTypes } from '../../../facts/schedule'
import { moveProducts } from '../../common/delivery/progress'
import { changeStage, keyOf, roundOf } from '../../common/orders/records'
import { blankAppointment } from '../../common/schedule/records'
import { colleague, momentAt, pastMoment } from '../../customers/demoPeople'
import type { Studio } from '../../kernel/records'
import { addDemoOrder, type DemoRound } from '../../orders/demoOrder'
import { payFor } from '../../payments/seed'
import { addDemoPicks } from '../../selection/seed'
import { addDemoPhotos } from '../../stages/demoPhotos'
import { defaultPlanId, directions, warningKinds } from './records'
import { steps, type Step } from './steps'

const storeId = 1
const waitsForStaff = 2
const waitsForCustomer = 3

/** What the other demo orders pass by: looks under way or just over, visits missed or booked early, a pickup in parts. */
export function seedBoardRounds(studio: Studio) {
  const { collection } = studio
  function add(sery: string, way: DemoRound) {
    const order = addDemoOrder(studio, { storeId, sery, rounds: [way] })
    payFor(studio, order)
    const round = roundOf(studio, { orderId: order.id })!
    const [status] = way
    if (status > 3) addDemoPhotos(studio, round, photoStages.shooting, 8, { inCloud: true })
    for (const stage of ['beginner', 'refiner', 'designer'] as const)
      if (round.stages[stage].finished) addDemoPhotos(studio, round, photoStages[stage], 8, { inCloud: true })
    if (round.stages.select.finished) addDemoPicks(studio, round)
    return round
  }

  const looks = [
    ['小王子的星球', [12, -13], 'lookRefiner', waitsForCustomer],
    ['城堡公主日记', [12, -17], 'lookRefiner', stageStates.done],
    ['恐龙探险队', [13, -19], 'lookDesigner', waitsForStaff],
    ['周岁森林派对', [13, -24], 'lookDesigner', stageStates.done],
  ] as const
  for (const [sery, way, stage, status] of looks) {
    const round = add(sery, [...way])
    const [visit] = collection('appointments').where({ ...keyOf(round), type: appointmentTypes[stage] })
    const finished = status === stageStates.done ? visit!.arrangeEndDate : ''
    changeStage(studio, round.id, stage, { status, started: visit!.arrangeStartDate, finished })
    if (finished) collection('appointments').patch(visit!.id, { status })
  }

  // who didn't come to the shooting, and to the selection
  add('百天小月亮', [2, -1])
  add('周岁抓周礼', [7, -7])

  const bookedEarly = [
    [add('小王子的星球', [4, -2]), { select: 4 }],
    [add('恐龙探险队', [10, -7]), { lookRefiner: 5, lookDesigner: 11 }],
  ] as const
  for (const [round, visits] of bookedEarly) {
    for (const [stage, day] of Object.entries(visits)) {
      const times = { arrangeStartDate: momentAt(day, '18:30'), arrangeEndDate: momentAt(day, '19:30') }
      const type = appointmentTypes[stage as keyof typeof appointmentTypes]
      collection('appointments').insert({
        ...blankAppointment,
        ...keyOf(round),
        arrangeStoreId: storeId,
        isUseSchedule: 0,
        type,
        ...times,
      })
    }
  }

  const [product] = collection('orderProducts').where(keyOf(add('我们仨亲子时光', [15, -36])))
  const clerk = collection('clerks').find(colleague(studio, storeId, '前台').clerkId)!
  moveProducts({ collection, clerk }, [product!], { step: 'take', done: true, time: pastMoment(-8, '16:10') })
}

export function seedProcessPlans({ collection }: Studio) {
  const { shooting, firstRetouch, selection, fineRetouch, fineLook, design, designLook, sending, arrival, pickup } =
    steps
  /** Days before the start are negative. */
  function addRules(planId: number, ...rules: [start: Step, days: number, end: Step][]) {
    for (const [start, days, end] of rules) {
      const timeType = days < 0 ? directions.before : directions.after
      const rule = { stepId1: start.step, timeType, day: Math.abs(days), stepId2: end.step }
      collection('processRules').insert({ storeId, planId, ...rule })
    }
  }
  addRules(
    defaultPlanId,
    [shooting, 2, firstRetouch],
    [shooting, 7, selection],
    [selection, 5, fineRetouch],
    [fineLook, 4, design],
    [designLook, 2, sending],
    [sending, 6, arrival],
    [arrival, 7, pickup],
  )

  const { id: planId } = collection('processPlans').insert({ storeId, planName: '孕妇照快出件' })
  addRules(
    planId,
    [selection, -1, firstRetouch],
    [selection, 3, fineRetouch],
    [selection, 8, design],
    [sending, 4, arrival],
  )
  const maternity = 2
  for (const { id: serviceId } of collection('serviceTypes').where({ storeId, serviceType: maternity }))
    collection('planBindings').insert({ storeId, planId, serviceId })

  for (const { id: kind, day } of warningKinds) collection('processWarnings').insert({ storeId, kind, day, status: 1 })
}
