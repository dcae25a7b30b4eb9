import { stageStates } from '../../facts/orders'
import { appointmentTypes, scheduleTypes } from '../../facts/schedule'
import { earliest, latest, factsOf } from '../common/orders/orderRow'
import { shootingStatus } from '../common/orders/orderStatus'
import { keyOf, liveRoundsOf, type Round, type StageName } from '../common/orders/records'
import { moneyLeft } from '../common/payments/returns'
import { stageOfAppointment } from '../common/schedule/book'
import { isNewTime } from '../common/schedule/changes'
import { dayOf } from '../kernel/days'
import { groupBy } from '../kernel/lists'
import type { Studio } from '../kernel/records'

/** Something that happened to an order, or will. */
export interface Event {
  orderId: number
  time: string
  /** What of the order it is about: customers hear of it once, however often it is saved. */
  about: string
  /** A reminder is of no use from then on. */
  until?: string
}

export interface Step {
  id: number
  stepName: string
  events: (studio: Studio) => Event[]
  /** Of a template message: how it begins and what it is about. No message can be sent where both are missing. */
  message?: [first: string, service: string]
  text?: string
}

type OfRound = Omit<Event, 'orderId'>

const ofRounds =
  (find: (round: Readonly<Round>, studio: Studio) => OfRound[]) =>
  (studio: Studio): Event[] =>
    studio
      .collection('rounds')
      .where({ delType: 0 })
      .flatMap((round) =>
        find(round, studio)
          .filter(({ time }) => time)
          .map((event) => ({ ...event, orderId: round.orderId, about: `${round.growNum} ${event.about}` })),
      )

const spotsOf = ({ collection }: Studio, round: Readonly<Round>) => collection('arrangements').where(keyOf(round))

/** For which shooting work is done: all of it comes again after a new one, but not when a finished stage is reopened. */
const shootingOf = (studio: Studio, round: Readonly<Round>) =>
  dayOf(latest(spotsOf(studio, round).map(({ photographerStartDate }) => photographerStartDate)))

const finished = (stage: StageName) =>
  ofRounds((round, studio) => [{ time: round.stages[stage].finished, about: shootingOf(studio, round) }])

/** The customer comes, or is visited. Nobody is reminded of what has begun, or was done before its time. */
const visit = (start: string, done = ''): OfRound => ({ time: start, about: start, until: earliest([start, done]) })

const appointments = (...types: number[]) =>
  ofRounds((round, { collection }) =>
    collection('appointments')
      .where(keyOf(round))
      .filter(({ type }) => types.includes(type))
      .map(({ type, status, arrangeStartDate }) => {
        const { finished: done } = round.stages[stageOfAppointment[type]!]
        return visit(arrangeStartDate, status === stageStates.done ? done : '')
      }),
  )

/** Several spots of a day are one shooting. */
const shootings = ofRounds((round, studio) =>
  [...groupBy(spotsOf(studio, round), ({ photographerStartDate }) => dayOf(photographerStartDate)).values()].map(
    (spots) => {
      const isDone = shootingStatus(spots) === stageStates.done
      const start = earliest(spots.map(({ photographerStartDate }) => photographerStartDate))
      return visit(start, isDone ? latest(spots.map((spot) => spot.finished)) : '')
    },
  ),
)

/** Times that were moved together are told of together, and those that were given up again aren't. */
const bookings = ofRounds((round, studio) => {
  const times = spotsOf(studio, round).map(({ photographerStartDate }) => photographerStartDate)
  return studio
    .collection('changeRecords')
    .where(keyOf(round))
    .filter(({ type }) => type === scheduleTypes.photo || type === scheduleTypes.aiYing)
    .filter((change) => isNewTime(change) && times.includes(change.updateStartTime))
    .map(({ createTime }) => ({ time: createTime, about: createTime }))
})

/** What was paid and not given back. */
const payments = ({ collection }: Studio): Event[] => {
  const held = moneyLeft(collection('flows').all()).filter(({ flow, left }) => flow.orderId && left > 0)
  return [...new Set(held.map(({ flow }) => flow))].map((flow) => ({
    orderId: flow.orderId,
    time: flow.bookedTime || flow.paymentTime,
    about: `payment ${flow.id}`,
  }))
}

/** All that a round waits for is there. What was reworked comes once more. */
const arrivals = ofRounds((round, studio) => {
  const { products, backTime } = factsOf(studio, round)
  const arrived = products.map(({ id, returnedTime }) => `${id} ${returnedTime}`)
  return [{ time: backTime, about: [shootingOf(studio, round), ...arrived].join() }]
})

const parcels = ofRounds((round, { collection }) =>
  collection('orderProducts')
    .where(keyOf(round))
    .map(({ postTime, postNumber }) => ({ time: postTime, about: postNumber })),
)

/** The way of an order through the studio, as far as customers can be told of it. */
export const stepGroups: { id: number; stepName: string; steps: Step[] }[] = [
  {
    id: 1,
    stepName: '开单',
    steps: [
      {
        id: 101,
        stepName: '开单成功',
        events: (studio) =>
          studio
            .collection('orders')
            .all()
            .filter(({ id }) => liveRoundsOf(studio, id).length)
            .map(({ id, createTime }) => ({ orderId: id, time: createTime, about: 'order' })),
        message: ['您好，您的订单已经创建成功！', '订单服务'],
        text: '您的订单已创建，感谢您的信任，我们会尽快与您确认服务时间。',
      },
      {
        id: 102,
        stepName: '收款成功',
        events: payments,
        text: '我们已收到您的付款，感谢您的支持。',
      },
    ],
  },
  {
    id: 2,
    stepName: '拍摄',
    steps: [
      {
        id: 201,
        stepName: '预约拍摄',
        events: bookings,
        message: ['您好，您的拍摄时间已经预约成功！', '拍摄预约'],
        text: '您的拍摄时间已预约成功，如需改期请提前联系门店。',
      },
      {
        id: 202,
        stepName: '拍摄前',
        events: shootings,
        message: ['您好，您预约的拍摄快到了，请做好准备！', '拍摄提醒'],
        text: '您预约的拍摄快到了，请准备好拍摄要用的物品。',
      },
      {
        id: 203,
        stepName: '拍摄完成',
        events: ofRounds((round, studio) => {
          const spots = spotsOf(studio, round)
          const isDone = shootingStatus(spots) === stageStates.done
          return isDone ? [{ time: latest(spots.map((spot) => spot.finished)), about: shootingOf(studio, round) }] : []
        }),
        message: ['您好，今天的拍摄已经完成，辛苦了！', '拍摄完成'],
        text: '今天的拍摄已完成，选片时间确定后我们会通知您。',
      },
    ],
  },
  {
    id: 3,
    stepName: '选片',
    steps: [
      { id: 301, stepName: '初修完成', events: finished('beginner'), text: '您的照片已初修完成，可以预约选片了。' },
      {
        id: 302,
        stepName: '选片前',
        events: appointments(appointmentTypes.select),
        message: ['您好，您预约的选片快到了！', '选片提醒'],
        text: '您预约的选片快到了，请准时到店。',
      },
      {
        id: 303,
        stepName: '选片完成',
        events: finished('select'),
        message: ['您好，您的照片已经选好，开始精修！', '选片完成'],
        text: '您的照片已选好，我们开始精修。',
      },
    ],
  },
  {
    id: 4,
    stepName: '精修与设计',
    steps: [
      {
        id: 401,
        stepName: '精修完成',
        events: finished('refiner'),
        message: ['您好，您的照片已经精修完成！', '精修完成'],
        text: '您的照片已精修完成。',
      },
      {
        id: 402,
        stepName: '看版前',
        events: appointments(appointmentTypes.lookRefiner, appointmentTypes.lookDesigner),
        message: ['您好，您预约的看版快到了！', '看版提醒'],
        text: '您预约的看版快到了，请准时到店。',
      },
      { id: 403, stepName: '设计完成', events: finished('designer'), text: '您的相册已设计完成。' },
    ],
  },
  {
    id: 5,
    stepName: '取件',
    steps: [
      {
        id: 501,
        stepName: '产品到店',
        events: arrivals,
        message: ['您好，您的产品已经到店，可以来取了！', '取件通知'],
        text: '您的产品已到店，欢迎随时来取。',
      },
      {
        id: 502,
        stepName: '取件前',
        events: appointments(appointmentTypes.pickup),
        message: ['您好，您预约的取件快到了！', '取件提醒'],
        text: '您预约的取件快到了。',
      },
      {
        id: 503,
        stepName: '取件完成',
        events: finished('taked'),
        message: ['您好，感谢您选择我们，期待再次见面！', '取件完成'],
        text: '感谢您的信任，期待再次见面。',
      },
    ],
  },
  {
    id: 27,
    stepName: '邮寄',
    steps: [{ id: 2701, stepName: '产品寄出', events: parcels, text: '您的产品已寄出，请注意查收。' }],
  },
]

const steps = new Map(stepGroups.flatMap((group) => group.steps.map((step) => [step.id, { group, step }])))
export const findStep = (id: unknown) => steps.get(Number(id))
