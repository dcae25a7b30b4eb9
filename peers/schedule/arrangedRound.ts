import { stageStates } from '../../facts/orders'
import { appointmentTypes } from '../../facts/schedule'
import type { ArrangedRound } from '../../src/common/rounds/round'
import type { ChangeRecord } from '../../src/common/rounds/rounds.api'
import { stageListPages, arrangers, boardPages, orderPages } from '../common/callers'
import { findOrder, findRound, orderGone } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { factsOf, hostsOf, orderRow, type RoundFacts } from '../common/orders/orderRow'
import { changeStage, keyOf, namesOf, roundOf, staffOf, type Round, type Staff } from '../common/orders/records'
import { bookingsIn } from '../common/schedule/changes'
import { typeNames } from '../common/schedule/places'
import { crewPosts, type Arrangement } from '../common/schedule/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { allocate } from '../payments/allocate'

export const staffLists = [
  ...crewPosts.map((post) => `${post}Clerks` as const),
  'selectClerks',
  'inviteClerks',
  'netSalesClerks',
] as const

/** The stages whose staff are planned with a round. */
export const laterStages = [
  'beginner',
  'select',
  'refiner',
  'lookRefiner',
  'designer',
  'lookDesigner',
  'sended',
] as const

/** The stages that are planned for a time, with the field that tells it. */
export const plannedFields = {
  beginner: 'beginnerDate',
  refiner: 'refinerDate',
  designer: 'designerDate',
  sended: 'predictSendedTime',
} as const
export type PlannedStage = keyof typeof plannedFields

const withMain = (staff: readonly Staff[], mark: (isMain: boolean) => boolean | number = Boolean) =>
  staff.map((one, place) => ({ ...one, isMaster: mark(place === 0) }))

function photoArrangeOf({ collection }: Studio, spot: Readonly<Arrangement>, { order, round, customer }: RoundFacts) {
  const own = Object.entries(spot).filter(([name]) => !name.endsWith('Clerks'))
  const mainOnes = (['photographer', 'dresser', 'guidance'] as const).flatMap((post) => [
    [post, namesOf(spot[`${post}Clerks`])],
    [`${post}Id`, spot[`${post}Clerks`][0]?.clerkId ?? ''],
  ])
  return {
    ...Object.fromEntries([...own, ...mainOnes]),
    storeId: order.storeId,
    orderNum: order.orderNum,
    customerName: customer.name,
    serviceType: order.serviceType,
    serviceTypeId: round.serviceTypeId,
    serviceTypeName: collection('serviceTypes').find(round.serviceTypeId)?.serviceName ?? '',
    photographerDate: spot.photographerStartDate || null,
    teamName: collection('doorTeams').find(spot.teamId)?.teamName ?? '',
    studioName: collection('dictEntries').find(spot.studioId)?.value ?? '',
  }
}

/** The work after the shooting as planned. */
export function laterWorkOf(round: Readonly<Round>) {
  const { stages } = round
  return {
    orderArrangeControl: {
      id: round.id,
      ...keyOf(round),
      beginnerDate: stages.beginner.planned,
      refinerDate: stages.refiner.planned,
      designerDate: stages.designer.planned,
      predictSendedTime: stages.sended.planned,
      selectStoreId: stages.select.storeId,
      lookRefinerStoreId: stages.lookRefiner.storeId,
      lookDesignerStoreId: stages.lookDesigner.storeId,
    },
    ...(Object.fromEntries(laterStages.map((stage) => [`${stage}Clerks`, withMain(stages[stage].clerks)])) as Record<
      `${(typeof laterStages)[number]}Clerks`,
      ReturnType<typeof withMain>
    >),
  }
}

const appointmentsOf = ({ collection }: Studio, round: Readonly<Round>, type: number) =>
  collection('appointments')
    .where({ ...keyOf(round), type })
    .map((one) => ({ ...one, storeId: one.arrangeStoreId, arrangeClerks: withMain(one.arrangeClerks) }))

export const pickupOf = ({ collection }: Studio, round: Readonly<Round>) =>
  collection('appointments')
    .where({ ...keyOf(round), type: appointmentTypes.pickup })
    .at(-1)

/** Told twice: with lists of staff, and flat with one person in each post. */
function arrangedRound(studio: Studio, round: Readonly<Round>) {
  const facts = factsOf(studio, round)
  const row = orderRow(studio, round, facts)
  const laterWork = laterWorkOf(round)
  const pickup = pickupOf(studio, round)
  const shootings = facts.spots.map((spot) => ({
    photoArrange: photoArrangeOf(studio, spot, facts),
    remark: spot.remark,
    ...Object.fromEntries(staffLists.map((list) => [list, withMain(spot[list], Number)])),
  }))
  return {
    scenicPhotoArrangeInfos: shootings,
    selectners: appointmentsOf(studio, round, appointmentTypes.select),
    lookRefiners: appointmentsOf(studio, round, appointmentTypes.lookRefiner),
    lookDesigners: appointmentsOf(studio, round, appointmentTypes.lookDesigner),
    arrangeControlInfo: laterWork,
    orderArrange: {
      bookingPickUp: pickup?.arrangeStartDate ?? '',
      takedClerks: withMain(hostsOf(round.stages.taked.clerks, pickup)),
      takedStoreId: round.stages.taked.storeId,
      deliveryWay: pickup?.deliveryWay ?? '',
    },

    ...laterWork.orderArrangeControl,
    storeId: row.storeId,
    orderType: row.serviceType,
    beginnerId: row.beginnerId,
    selectId: row.selectnerId,
    selectDate: row.selectDate,
    refinerId: row.refinerId,
    designerId: row.designerId,
    photographerStatus: row.photographerStatus,
    beginnerStatus: row.beginnerStatus,
    photoArranges: shootings.map(({ photoArrange }) => photoArrange),
  }
}

/** What customers look at. */
const looks = {
  lookRefiner: { name: '精修', work: 'refiner' },
  lookDesigner: { name: '设计', work: 'designer' },
} as const

/** Without an `id` all appointments of the look are meant. The look is done when its last appointment is. */
function finishLook(call: Call, stage: 'lookRefiner' | 'lookDesigner') {
  const type = appointmentTypes[stage]
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const { name, work } = looks[stage]
  if (round.stages[work].status !== stageStates.done) return refuse(`${name}还没有完成，不能完成看版`)
  const appointments = call.collection('appointments')
  const own = () => appointments.where({ ...keyOf(round), type })
  const meant = own().filter(({ id }) => !call.body.id || id === Number(call.body.id))
  if (call.body.id && !meant.length) return refuse('该看版档期不存在或已删除')
  for (const { id } of meant) appointments.patch(id, { status: stageStates.done })
  if (own().every(({ status, arrangeStartDate }) => status === stageStates.done || !arrangeStartDate)) {
    // whoever met the customer has done it, whoever was planned; where nobody was, it is the one who says so
    const hosts = new Map(own().flatMap((one) => one.arrangeClerks.map((host) => [host.clerkId, host])))
    const { clerks } = round.stages[stage]
    const planned = hosts.size ? [...hosts.values()] : clerks
    changeStage(call, round.id, stage, {
      status: stageStates.done,
      finished: round.stages[stage].finished || momentText(),
      clerks: planned.length ? planned : staffOf(call, [{ clerkId: call.clerk.id }]),
    })
    allocate(call, round, stage)
  }
  return ok(null, '看版已完成')
}

export const roundEndpoints = [
  route('post', 'sorvane/erpOrder/getErpOrderById', arrangers, (call) => {
    const order = findOrder(call, call.form.get('orderId'))
    const round = order && call.collection('rounds').where({ orderId: order.id })[0]
    return round ? ok(listed(call, [orderRow(call, round)])[0]) : orderGone
  }),
  route('post', 'arrange/getOrderArrangeByOrderId', orderPages, (call) => {
    const round = findOrder(call, call.body.orderId) && roundOf(call, call.body)
    return round ? ok(arrangedRound(call, round) satisfies ArrangedRound) : orderGone
  }),
  route('post', 'arrange/getChangeRecord', orderPages, (call) => {
    if (!findOrder(call, call.body.orderId)) return orderGone
    const changes = bookingsIn(call.collection('changeRecords').where(keyOf(call.body)))
    return ok(
      pageOf(
        changes.map((change) => ({ ...change, typeName: typeNames[change.type] ?? '' })) satisfies ChangeRecord[],
        call.body,
      ),
    )
  }),
  route('post', 'arrange/getOrderArrangeSub', stageListPages, (call) => {
    const round = findRound(call, call.body)
    return round ? ok(appointmentsOf(call, round, Number(call.body.type))) : orderGone
  }),
  route(
    'post',
    'sorvane/photoControl/updateLookRefinerStatus',
    [...boardPages, 'exquisiteRepair_LookRefiner'],
    (call) => finishLook(call, 'lookRefiner'),
  ),
  route('post', 'sorvane/photoControl/updateLookDesignerStatus', [...boardPages, 'design_LookDesign'], (call) =>
    finishLook(call, 'lookDesigner'),
  ),
]
