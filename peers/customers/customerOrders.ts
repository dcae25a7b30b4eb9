import { serviceKinds } from '../../facts/orders'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { crewOf, factsOf, orderRow, timeText, type OrderRow, type RoundFacts } from '../common/orders/orderRow'
import { liveRoundsOf, namesOf } from '../common/orders/records'
import { ok, route } from '../kernel/endpoint'
import { customerGone, findCustomer } from './customerRow'
import { customersPage } from './menu'
import { roundsOfCustomer } from './withStatus'

/** By the status of a stage. */
const stateTexts = ['未开始', '已完成', '进行中']

const aboutRound = (name: string, read: (facts: RoundFacts, row: OrderRow) => unknown) =>
  route('get', `customer/erpOrder/${name}/:orderId/:growNum`, customersPage, (call) => {
    const round = findRound(call, call.params)
    if (!round) return orderGone
    const facts = factsOf(call, round)
    return ok(read(facts, orderRow(call, round, facts)))
  })

const work = (stageName: string, status: string, clerkName: string, planDate: string, finishDate: string) => ({
  stageName,
  status: stateTexts[Number(status)] ?? '',
  clerkName,
  planDate,
  finishDate,
})

/** What the customer service tells of a customer's orders. */
export const customerOrderEndpoints = [
  route('post', 'customer/order/list', customersPage, (call) => {
    const customer = findCustomer(call, call.body.customerId)
    if (!customer) return customerGone()
    const orders = new Set(roundsOfCustomer(call, customer.id).map(({ order }) => order))
    return ok(
      [...orders]
        .filter(({ serviceType }) => serviceType !== serviceKinds.service)
        .toReversed()
        .map(({ id, orderNum }) => ({ orderId: id, orderNum })),
    )
  }),
  route('get', 'customer/erpOrder/growInfo/:orderId', customersPage, (call) => {
    const order = findOrder(call, call.params.orderId)
    if (!order) return orderGone
    return ok(
      liveRoundsOf(call, order.id).map((round) => {
        const { growNum, arrangeNum, seryName, orderStatus, photographerTime, ruDi, ruCe } = orderRow(call, round)
        return { growNum, arrangeNum, seryName, orderStatus, photographerTime, ruDi, ruCe }
      }),
    )
  }),
  aboutRound('arrangeInfo', ({ spots }) => ({
    orderPhotoArrangeInfo: spots.map((spot) => ({
      scenicName: spot.scenicName,
      photographerTime: timeText(spot.photographerStartDate, spot.photographerEndDate),
      photographer: namesOf(crewOf([spot], 'photographer')),
      dresser: namesOf(crewOf([spot], 'dresser')),
      guidance: namesOf(crewOf([spot], 'guidance')),
      status: stateTexts[Number(spot.photographerStatus)] ?? '',
    })),
  })),
  aboutRound('imgInfo', (_, row) => [
    work('初修', row.beginnerStatus, row.beginner, row.beginnerDate, row.beginnerUploadDate),
    work('选片', row.selectStatus, row.selectner, row.selectDate, row.selectFinishDate),
    work('精修', row.refinerStatus, row.refiner, row.refinerDate, row.refinerUploadDate),
    work('设计', row.designerStatus, row.designer, row.designerDate, row.designerUploadDate),
  ]),
  aboutRound('hairPiece', ({ products }) =>
    products.map(({ productName, pNumber, productNum, sendedTime, backTime, takedTime }) => ({
      productName,
      pNumber,
      productNum,
      sendedTime,
      backTime,
      takedTime,
    })),
  ),
]
