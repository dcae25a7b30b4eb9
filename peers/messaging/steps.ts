import type { Studio } from '../kernel/records'
import { appointmentTypes, scheduleTypes } from '../common/schedule/records'

/** Something that happened to a round, or will. */
export interface Event {
  orderId: number
  growNum: number
  time: string
}
type Round = Omit<Event, 'time'>

export interface Step {
  id: number
  stepName: string
  events: (studio: Studio) => Event[]
  /** Of a template message: how it begins and what it is about. No message can be sent where both are missing. */
  message?: [first: string, service: string]
  text?: string
}

const at = ({ orderId, growNum }: Round, time: string | undefined): Event[] =>
  time ? [{ orderId, growNum, time }] : []

const appointments =
  (wanted: number) =>
  ({ collection }: Studio) =>
    collection('appointments')
      .where({ type: wanted })
      .flatMap((one) => at(one, one.arrangeStartDate))

const finished =
  (stage: 'beginner' | 'select' | 'refiner' | 'designer') =>
  ({ collection }: Studio) =>
    collection('rounds')
      .all()
      .flatMap((round) => at(round, round.stages[stage].finished))

const products =
  (field: 'backTime' | 'postTime' | 'takedTime') =>
  ({ collection }: Studio) => {
    // one message for a round, however many of its products it concerns
    const byRound = new Map<string, Event>()
    for (const one of collection('orderProducts').all()) {
      for (const event of at(one, one[field])) byRound.set(`${one.orderId}-${one.growNum}-${event.time}`, event)
    }
    return [...byRound.values()]
  }

/** The way of an order through the studio, as far as customers can be told of it. */
export const stepGroups: { id: number; stepName: string; steps: Step[] }[] = [
  {
    id: 1,
    stepName: '开单',
    steps: [
      {
        id: 101,
        stepName: '开单成功',
        events: ({ collection }) =>
          collection('orders')
            .all()
            .flatMap((order) => at({ orderId: order.id, growNum: 1 }, order.createTime)),
        message: ['您好，您的订单已经创建成功！', '拍摄服务'],
        text: '您的拍摄订单已创建，感谢您的信任，我们会尽快与您确认拍摄时间。',
      },
      {
        id: 102,
        stepName: '收款成功',
        events: ({ collection }) =>
          collection('flows')
            .all()
            .flatMap((flow) => (flow.orderId ? at(flow, flow.paymentTime) : [])),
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
        events: ({ collection }) =>
          collection('changeRecords')
            .where({ type: scheduleTypes.photo })
            .flatMap((change) => (change.updateStartTime ? at(change, change.createTime) : [])),
        message: ['您好，您的拍摄时间已经预约成功！', '拍摄预约'],
        text: '您的拍摄时间已预约成功，如需改期请提前联系门店。',
      },
      {
        id: 202,
        stepName: '拍摄前',
        events: ({ collection }) =>
          collection('arrangements')
            .all()
            .flatMap((spot) => at(spot, spot.photographerStartDate)),
        message: ['您好，您预约的拍摄快到了，请准时到店！', '拍摄提醒'],
        text: '您预约的拍摄快到了，请带好宝宝常用的物品，准时到店。',
      },
      {
        id: 203,
        stepName: '拍摄完成',
        events: ({ collection }) =>
          collection('arrangements')
            .all()
            .flatMap((spot) => at(spot, spot.finished)),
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
        events: appointments(appointmentTypes.lookDesigner),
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
        events: products('backTime'),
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
        events: products('takedTime'),
        message: ['您好，感谢您选择我们，期待再次见面！', '取件完成'],
        text: '感谢您的信任，期待再次见面。',
      },
    ],
  },
  {
    id: 27,
    stepName: '邮寄',
    steps: [{ id: 2701, stepName: '产品寄出', events: products('postTime'), text: '您的产品已寄出，请注意查收。' }],
  },
]

const steps = new Map(stepGroups.flatMap((group) => group.steps.map((step) => [step.id, { group, step }])))
export const findStep = (id: unknown) => steps.get(Number(id))
