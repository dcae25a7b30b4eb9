import { splitTypes } from '../../facts/codes'
import { sharePosts } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import { selectionStaff, stageListPages, boardPages, paymentsPage, splitEditors, takers } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { factsOf, hostsOf, type RoundFacts } from '../common/orders/orderRow'
import { keyOf, type Staff, type StageName, liveRoundsOf } from '../common/orders/records'
import { inGroup, outOfReach } from '../common/organisation/access'
import type { SplitSetting } from '../common/payments/records'
import type { CrewPost } from '../common/schedule/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { findFlow } from './findFlow'
import { shareReaders } from './menu'
import { departmentOf, shareRowsOf } from './shares'

type Holder = Staff & { scenicName?: string }
type Holders = (facts: RoundFacts) => Holder[]

const crew =
  (post: CrewPost, from = 0, to = Infinity): Holders =>
  ({ spots }) =>
    spots
      .filter(({ photographerStatus }) => photographerStatus === stageStates.done)
      .flatMap((spot) => spot[`${post}Clerks`].slice(from, to).map((one) => ({ ...one, scenicName: spot.scenicName })))

const finishers =
  (stage: StageName, from = 0, to = Infinity): Holders =>
  ({ round: { stages } }) =>
    stages[stage].status === stageStates.done ? stages[stage].clerks.slice(from, to) : []

/** By `clerkType`: who holds a post in a round. Staff earn only from work that is done. */
const holders: Record<number, Holders | undefined> = {
  [sharePosts.taker]: ({ order }) => order.orderClerks.slice(0, 1),
  [sharePosts.secondTaker]: ({ order }) => order.orderClerks.slice(1),
  [sharePosts.photographer]: crew('photographer', 0, 1),
  [sharePosts.secondPhotographer]: crew('photographer', 1),
  [sharePosts.photoAssistant]: crew('photoAssistant'),
  [sharePosts.dresser]: crew('dresser', 0, 1),
  [sharePosts.secondDresser]: crew('dresser', 1),
  [sharePosts.dresserAssistant]: crew('dresserAssistant'),
  [sharePosts.guidance]: crew('guidance', 0, 1),
  [sharePosts.secondGuidance]: crew('guidance', 1),
  [sharePosts.guidanceAssistant]: crew('guidanceAssistant'),
  [sharePosts.beginner]: finishers('beginner'),
  [sharePosts.selector]: finishers('select', 0, 1),
  [sharePosts.secondSelector]: finishers('select', 1),
  [sharePosts.refiner]: finishers('refiner'),
  [sharePosts.lookRefiner]: finishers('lookRefiner'),
  [sharePosts.designer]: finishers('designer'),
  [sharePosts.lookDesigner]: finishers('lookDesigner'),
  [sharePosts.service]: ({ services }) =>
    services.flatMap((line) => (line.serviceStatus === stageStates.done ? line.orderServiceClerks : [])),
}

/** Who leads the selection; where nobody was named, whoever sold last. */
export function selectorsOf({ collection }: Studio, { round, selection }: RoundFacts) {
  const { status, clerks } = round.stages.select
  const named = status === stageStates.done ? clerks : hostsOf(clerks, selection)
  return named.length ? named : (collection('addOnSales').where(keyOf(round)).at(-1)?.payeeClerks ?? [])
}

/** Each once, however many spots they worked at. Selectors earn from add-on sales while they sell. */
function postHolders(studio: Studio, facts: RoundFacts, type: number, post: number): Holder[] {
  const selling = type === splitTypes.late ? selectorsOf(studio, facts) : undefined
  const sellers: Record<number, Holder[] | undefined> = {
    [sharePosts.selector]: selling?.slice(0, 1),
    [sharePosts.secondSelector]: selling?.slice(1),
  }
  const all = sellers[post] ?? holders[post]?.(facts) ?? []
  return all.filter((one, place) => all.findIndex(({ clerkId }) => clerkId === one.clerkId) === place)
}

/** The posts whose work ends with a stage. */
export const postsByStage = {
  shooting: [
    sharePosts.photographer,
    sharePosts.photoAssistant,
    sharePosts.dresser,
    sharePosts.dresserAssistant,
    sharePosts.guidance,
    sharePosts.guidanceAssistant,
    sharePosts.secondPhotographer,
    sharePosts.secondDresser,
    sharePosts.secondGuidance,
  ],
  beginner: [sharePosts.beginner],
  select: [sharePosts.selector, sharePosts.secondSelector],
  refiner: [sharePosts.refiner],
  lookRefiner: [sharePosts.lookRefiner],
  designer: [sharePosts.designer],
  lookDesigner: [sharePosts.lookDesigner],
}
export type SharedStage = keyof typeof postsByStage

/** When the work of a stage was done; empty while it isn't. */
export function finishedAt({ round, spots }: RoundFacts, stage: SharedStage) {
  if (stage !== 'shooting') return round.stages[stage].finished
  const moments = spots.map(({ finished }) => finished).toSorted()
  return moments[0] ? moments.at(-1)! : ''
}

/** `beforeType` */
const evenly = 1

/**
 * Who earns from a post in a round, and at which ratio; `growNum` names the round whose work it is for. Early money is
 * earned at all rounds of an order: each brings its staff a part of the ratio, or all get equal parts after the last.
 */
export function earnersOf(
  studio: Studio,
  facts: RoundFacts,
  { type, beforeType }: Pick<SplitSetting, 'type' | 'beforeType'>,
  { clerkType, rate }: SplitSetting['settingItems'][number],
) {
  const stage = (Object.keys(postsByStage) as SharedStage[]).find((name) =>
    postsByStage[name].some((post) => post === clerkType),
  )
  const rounds = liveRoundsOf(studio, facts.order.id)
  const part = (count: number) => yuan(Math.round(cents(rate) / count))
  if (type !== splitTypes.early || rounds.length < 2 || !stage) {
    const { growNum } = facts.round
    return postHolders(studio, facts, type, clerkType).map((holder) => ({ ...holder, rate, growNum }))
  }
  const allFacts = rounds.map((round) => factsOf(studio, round))
  const earners = allFacts.flatMap((one) =>
    postHolders(studio, one, type, clerkType).map((holder) => ({
      ...holder,
      rate: part(rounds.length),
      growNum: one.round.growNum,
    })),
  )
  if (beforeType !== evenly) return earners
  if (!allFacts.every((one) => finishedAt(one, stage))) return []
  const people = [...new Map(earners.map((earner) => [earner.clerkId, earner])).values()]
  return people.map((earner) => ({ ...earner, rate: part(people.length), growNum: 0 }))
}

/** Each person once, with all that their work at several rounds brings. */
function together<Earner extends { clerkId: number; rate: number }>(earners: Earner[]) {
  const ids = [...new Set(earners.map(({ clerkId }) => clerkId))]
  return ids.map((id) => {
    const own = earners.filter(({ clerkId }) => clerkId === id)
    return { ...own[0]!, rate: yuan(sumOf(own, ({ rate }) => cents(rate))) }
  })
}

const switchedOff = { status: 0, beforeType: 0, masterRate: 100, slaveRate: 100, settingItems: [] }

/** A store that has never saved one has it switched off. */
export const splitSettingOf = ({ collection }: Studio, storeId: number, type: number): Omit<SplitSetting, 'id'> =>
  collection('splitSettings').where({ storeId, type })[0] ?? { ...switchedOff, storeId, type }

/** The first store splits by settings; in the others everybody earns in full. */
export function seedSplitSettings({ collection }: Studio) {
  const posts = (rates: Record<number, number>) =>
    Object.entries(rates).map(([clerkType, rate]) => ({ clerkType: Number(clerkType), rate }))
  const settings = {
    [splitTypes.early]: { masterRate: 60, slaveRate: 40, settingItems: posts({ 1: 60, 2: 40, 3: 10, 5: 5, 9: 2 }) },
    [splitTypes.late]: { settingItems: posts({ 3: 10, 10: 80, 11: 5, 19: 20 }) },
    [splitTypes.cardOpening]: { masterRate: 70, slaveRate: 30 },
    [splitTypes.recharge]: { masterRate: 80 },
    [splitTypes.otherIncome]: { masterRate: 50, slaveRate: 20 },
    [splitTypes.service]: { settingItems: posts({ 1: 60, 2: 40, 15: 20 }) },
  }
  for (const [type, setting] of Object.entries(settings)) {
    collection('splitSettings').insert({ ...switchedOff, ...setting, storeId: 1, type: Number(type), status: 1 })
  }
}

function settingForOrder(call: Call) {
  const { body, collection } = call
  const round = findRound(call, body)
  if (!round) return orderGone
  const store = inGroup(call, body.storeId)
  if (!store) return outOfReach()
  const facts = factsOf(call, round)
  const setting = splitSettingOf(call, store.id, Number(body.type))
  const settingItems = setting.settingItems.map((item) => ({
    ...item,
    clerks: together(earnersOf(call, facts, setting, item)).map((holder) => ({
      ...holder,
      clerkType: item.clerkType,
      departmentId: departmentOf(call, holder.clerkId),
      status: collection('clerks').find(holder.clerkId)?.status === 1 ? 1 : 0,
    })),
  }))
  const selectClerks = selectorsOf(call, facts).map((one) => ({ ...one, id: one.clerkId }))
  return ok({ ...setting, settingItems, selectClerks })
}

const settingReaders = [...takers, ...stageListPages, ...boardPages, ...splitEditors]

export const splitEndpoints = [
  route('post', 'achievement/getAchievementSetting', settingReaders, (call) => {
    const store = inGroup(call, call.body.storeId)
    return store ? ok(Object.values(splitTypes).map((type) => splitSettingOf(call, store.id, type))) : outOfReach()
  }),
  route('post', 'achievement/getAchievementSettingByOrder', [paymentsPage, selectionStaff], settingForOrder),
  route('post', 'achievement/getAchievementSettingByOrderNew', paymentsPage, settingForOrder),
  route('post', 'achievement/getAchievementsByFlowId', shareReaders, (call) => {
    const flow = findFlow(call, call.body.flowId)
    if (!flow) return refuse('该收款记录不存在或已删除')
    return ok(shareRowsOf(call, flow))
  }),
]
