import { stageStates } from '../../facts/orders'
import { findRound, orderGone } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { orderRow } from '../common/orders/orderRow'
import { changeStage, staffOf } from '../common/orders/records'
import { holdersOf, inGroup, outOfReach } from '../common/organisation/access'
import { posts } from '../common/organisation/posts'
import { momentOf } from '../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { laterWorkOf, plannedFields, type PlannedStage } from '../schedule/arrangedRound'
import { whyNotReplaced } from '../schedule/arranging'

type Named = Fields & { arrangeControlParamsList?: Fields[] }

const plannedStages = Object.keys(plannedFields) as PlannedStage[]
const namedRounds = (call: Call<Named>) => (call.body.arrangeControlParamsList ?? []).map((key) => findRound(call, key))

function plansOf(call: Call<Named>) {
  const rounds = namedRounds(call).filter((round) => round !== undefined)
  const rows = listed(
    call,
    rounds.map((round) => orderRow(call, round)),
  )
  const arrangeControlList = rows.map(
    ({ arrangeNum, serviceTypeName, customerName, customerSex, customerMobile }, place) => ({
      arrangeNum,
      serviceTypeName,
      customerName,
      customerSex,
      customerMobile,
      orderArrangeControlInfo: laterWorkOf(rounds[place]!),
    }),
  )
  return ok({ arrangeControlList })
}

/** What is sent empty stays as it is, and work that is done keeps those who did it. */
function planAll(call: Call<Named>) {
  const rounds = namedRounds(call)
  if (!rounds.length) return refuse('请选择订单')
  if (!rounds.every((round) => round !== undefined)) return orderGone
  let kept = 0
  for (const stage of plannedStages) {
    const clerks = staffOf(call, call.body[`${stage}Clerks`] as Fields[] | undefined)
    const planned = momentOf(call.body[plannedFields[stage]])
    if (!clerks.length && !planned) continue
    for (const round of rounds) {
      if (clerks.length && whyNotReplaced(call, round, { [stage]: clerks })) kept++
      else changeStage(call, round.id, stage, { ...(clerks.length > 0 && { clerks }), ...(planned && { planned }) })
    }
  }
  return ok(null, kept ? `安排成功，${kept}项已完成的工作保持不变` : '安排成功')
}

/** The store's retouchers and designers, and whoever else in it has such work open; the busiest first. */
function openWorkOf(call: Call) {
  const store = inGroup(call, call.body.storeId)
  if (!store) return outOfReach()
  const rounds = call.collection('rounds').where({ delType: 0 })
  const open = plannedStages.map((stage) =>
    rounds.flatMap(({ stages }) => (stages[stage].status === stageStates.done ? [] : stages[stage].clerks)),
  )
  const digital = [posts.beginner, posts.refiner, posts.designer].flatMap((post) => holdersOf(call, store.id, post))
  const rows = call
    .collection('clerks')
    .where({ storeId: store.id })
    .map(({ id, name }) => {
      const counts = open.map((staff) => staff.filter(({ clerkId }) => clerkId === id).length)
      const fields = Object.fromEntries(plannedStages.map((stage, place) => [`${stage}Count`, counts[place]]))
      return { clerkId: id, clerkName: name, ...fields, count: counts.reduce((sum, count) => sum + count) }
    })
    .filter(({ clerkId, count }) => count || digital.some(({ id }) => id === clerkId))
    .toSorted((one, other) => other.count - one.count)
  return ok({ total: rows.length, arrangeClerkCountList: pageOf(rows, call.body).content })
}

const planners = ['digitalDesign_arrange_work', 'processBoard_arrangeWork']

export const arrangeWorkEndpoints = [
  route('post', 'arrange/getOrderArrangeInfo', planners, plansOf),
  route('post', 'arrange/updateOrderArrangeControlList', planners, planAll),
  route('post', 'arrange/getOrderArrangeClerkCount', planners, openWorkOf),
]
