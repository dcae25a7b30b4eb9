import { fixedProducts } from '../../../facts/codes'
import { stageStates } from '../../../facts/orders'
import { appointmentTypes } from '../../../facts/schedule'
import type { SelectionResult } from '../../../src/selection/settle/result.api'
import { orderPages, selectionStaff } from '../../common/callers'
import { unchargedProducts } from '../../common/delivery/orderProducts'
import { findOrder, orderGone } from '../../common/orders/findOrders'
import { factsOf } from '../../common/orders/orderRow'
import { changeStage, keyOf, staffOf, type Round, liveRoundsOf } from '../../common/orders/records'
import { settingsOf } from '../../common/organisation/storeSettings'
import { balanceOf } from '../../common/payments/balances'
import { pickFigures, reopenSelection, selectionOf } from '../../common/selection/copies'
import { agreedAt, workCounts } from '../../common/selection/records'
import { letReopen, whyClosed } from '../../common/selection/reopening'
import { dayOf, momentOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { allocate } from '../../payments/allocate'
import { selectorsOf } from '../../payments/splitSettings'
import { salesOf } from '../../payments/tradeInfo'
import { ofRound } from '../../stages/stageRecord'
import { selectionPage } from '../menu'
import { path } from '../path'
import { appointmentOf, bookVisits } from './appointments'

function resultOf(round: Readonly<Round>, call: Call) {
  const { customer } = factsOf(call, round)
  const { late, total } = balanceOf(call, round.orderId, round.growNum)
  const [fineLook, designLook, pickup] = (['lookRefiner', 'lookDesigner', 'pickup'] as const).map((kind) =>
    appointmentOf(call, round, appointmentTypes[kind]),
  )
  const picked = pickFigures(call, round)
  const { photos } = selectionOf(call, round)
  const countIn = (detailId: number) => photos.filter(({ detailIds }) => detailIds.includes(detailId)).length
  return ok({
    ...agreedAt(call, round),
    designerCount: round.designerCount,
    refinedNum: round.refinedNum,
    lookRefinerSubId: fineLook?.id ?? null,
    lookRefinerStartDate: fineLook?.arrangeStartDate ?? '',
    lookRefinerEndDate: fineLook?.arrangeEndDate ?? '',
    lookDesignerSubId: designLook?.id ?? null,
    lookDesignerStartDate: designLook?.arrangeStartDate ?? '',
    lookDesignerEndDate: designLook?.arrangeEndDate ?? '',
    bookingPickUp: pickup?.arrangeStartDate ?? '',
    designerDate: dayOf(round.stages.designer.planned),
    takedTime: round.stages.taked.finished,
    customerName: customer.name,
    uncharged: unchargedProducts(call, keyOf(round)),
    addMoneyCount: late.due,
    arrears: total.arrears,
    imgTotal: picked.totalNum,
    addImgCount: picked.addPickCount,
    imgAddDiCount: countIn(fixedProducts.ruDi),
    imgAddCeCount: countIn(fixedProducts.ruCe),
  } satisfies SelectionResult)
}

/** The form is saved whole: a missing field was emptied. `takedTime` comes with it, but is the pickup's to set. */
function saveResult(round: Readonly<Round>, call: Call) {
  const { body, collection } = call
  const countOf = (name: string) => (body[name] === undefined || body[name] === null ? '' : Number(body[name]))
  const names = Object.keys(workCounts)
  if ([...names, 'designerCount', 'refinedNum'].some((name) => !/^\d*$/.test(String(countOf(name)))))
    return refuse('张数必须是不小于0的整数')
  const planned = momentOf(body.designerDate)
  if (body.designerDate && !planned) return refuse('日期格式不正确')
  const refusal = bookVisits(call, round)
  if (refusal) return refusal

  const counts = Object.fromEntries(names.map((name) => [name, countOf(name)])) as typeof workCounts
  collection('selections').upsert(keyOf(round), { ...counts, tSorvaneRemarks: String(body.tSorvaneRemarks ?? '') })
  collection('rounds').patch(round.id, { designerCount: countOf('designerCount'), refinedNum: countOf('refinedNum') })
  if (dayOf(planned) !== dayOf(round.stages.designer.planned)) changeStage(call, round.id, 'designer', { planned })
}

function whyIncomplete({ body, ...call }: Call) {
  const { afterAchievementOn, selectLookRefinerDateRequire } = settingsOf(call, call.store.id)
  const lacks = (name: string) => body[name] === undefined || body[name] === null
  if (afterAchievementOn && lacks('refinerCount')) return refuse('精修张数不能为空!')
  if (afterAchievementOn && lacks('designerCount')) return refuse('设计P数不能为空!')
  if (selectLookRefinerDateRequire && lacks('lookRefinerStartDate')) return refuse('精修看板预约日期不能为空!')
}

/** A selection that was finished already keeps its time and its staff. */
function endSelection(round: Readonly<Round>, call: Call) {
  const status = Number(call.body.completeStatus)
  if (status !== stageStates.done && status !== stageStates.running) return refuse('请选择选片状态')
  const refusal = whyClosed(call, round) ?? whyIncomplete(call) ?? saveResult(round, call)
  if (refusal) return refusal

  const facts = factsOf(call, round)
  const { started, finished, status: before } = round.stages.select
  const begun = { status, started: started || momentText() }
  if (status === stageStates.done) {
    const named = selectorsOf(call, facts)
    const clerks = named.length ? named : staffOf(call, [{ clerkId: call.clerk.id }])
    changeStage(call, round.id, 'select', { ...begun, finished: finished || momentText(), clerks })
    call.collection('appointments').patch(facts.selection?.id, { status })
    // whoever has just finished it still has its window open
    letReopen(call, round)
  } else {
    if (before === stageStates.done) reopenSelection(call, round)
    changeStage(call, round.id, 'select', begun)
  }
  // also takes back what the end had given, and gives nobody a share again that was taken away since
  if (status !== before) allocate(call, round, 'select')
  return ok(null, status === stageStates.done ? '选片完成' : '保存成功')
}

/** Without a `growNum`, those of the whole order. */
function listSales(call: Call) {
  const order = findOrder(call, call.body.orderId)
  if (!order) return orderGone
  const { growNum } = call.body
  const rounds = liveRoundsOf(call, order.id).filter((round) => !growNum || round.growNum === Number(growNum))
  return ok(rounds.flatMap((round) => salesOf(call, round)))
}

export const resultEndpoints = [
  route('post', path('getSelectedFilmInfo'), orderPages, ofRound(resultOf)),
  route(
    'post',
    path('saveSelectInfo'),
    selectionStaff,
    ofRound((round, call) => whyClosed(call, round) ?? saveResult(round, call) ?? ok(null, '保存成功')),
  ),
  route('post', path('selectEnd'), selectionStaff, ofRound(endSelection)),
  route('post', path('getPickOrderTrades'), selectionPage, listSales),
]
