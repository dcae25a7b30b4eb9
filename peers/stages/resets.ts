import { stageStates } from '../../facts/orders'
import { arrangers, stageListPages } from '../common/callers'
import { listed } from '../common/orders/lists'
import { orderRow } from '../common/orders/orderRow'
import { changeStage, keyOf, type Round, type StageName } from '../common/orders/records'
import { allowed } from '../common/organisation/access'
import { stageOfAppointment } from '../common/schedule/book'
import { momentOf } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { takeSharesBack } from '../payments/allocate'
import { ofRound } from './stageRecord'

type Work = Parameters<typeof takeSharesBack>[2][number]

/** By `status`: the work, the list whose rights it takes, and whose shares may go with it. */
const resets: { work: Work; list: string; shares: Work[] }[] = [
  { work: 'shooting', list: 'takePhotos', shares: ['shooting'] },
  { work: 'beginner', list: 'retouching', shares: ['beginner'] },
  { work: 'select', list: 'choosePhotosList', shares: [] },
  { work: 'refiner', list: 'exquisiteRepair', shares: ['refiner', 'lookRefiner'] },
  { work: 'designer', list: 'design', shares: ['designer', 'lookDesigner'] },
  { work: 'lookRefiner', list: 'exquisiteRepair', shares: ['refiner', 'lookRefiner'] },
  { work: 'lookDesigner', list: 'design', shares: ['designer', 'lookDesigner'] },
]

const resetters = (flag: string) => resets.map(({ list }) => `${list}_${flag}`)

/** Goes on with the reset that a request names, if the user may and the work is done. */
const onFinished = (
  flag: string,
  change: (round: Readonly<Round>, call: Call, reset: (typeof resets)[number]) => unknown,
) =>
  ofRound((round, call) => {
    const reset = resets[Number(call.body.status)]
    if (!reset) return refuse('流程不正确')
    if (!allowed(call, `${reset.list}_${flag}`)) return refuse('没有重置的权限')
    const status =
      reset.work === 'shooting' ? orderRow(call, round).photographerStatus : round.stages[reset.work].status
    if (Number(status) !== stageStates.done) return refuse('该流程尚未完成或已被重置，请刷新后查看')
    change(round, call, reset)
    return ok(null, '重置成功')
  })

function changeSpots(
  { collection }: Call,
  round: Readonly<Round>,
  change: { photographerStatus?: number; finished: string },
) {
  for (const { id } of collection('arrangements').where(keyOf(round))) collection('arrangements').patch(id, change)
}

function reopen(call: Call, round: Readonly<Round>, stage: StageName) {
  changeStage(call, round.id, stage, { status: stageStates.waiting, started: '', finished: '' })
  const appointments = call.collection('appointments')
  for (const { id, type } of appointments.where(keyOf(round)))
    if (stageOfAppointment[type] === stage) appointments.patch(id, { status: stageStates.waiting })
}

const resetStatus = onFinished('resetStatus', (round, call, { work, shares }) => {
  if (work === 'shooting') changeSpots(call, round, { photographerStatus: stageStates.waiting, finished: '' })
  else reopen(call, round, work)
  if (Number(call.body.isClearKpi)) takeSharesBack(call, round, shares)
})

const changeDate = onFinished('resetTime', (round, call, { work }) => {
  const finished = momentOf(String(call.body.uploadDate))
  if (work === 'shooting') changeSpots(call, round, { finished })
  else changeStage(call, round.id, work, { finished })
})

function resetDate(call: Call) {
  const finished = String(call.body.uploadDate ?? '')
  if (!/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/.test(finished)) return refuse('请选择完成时间')
  return finished > momentText() ? refuse('完成时间不能晚于当前时间') : changeDate(call)
}

export const resetEndpoints = [
  route(
    'post',
    'sorvane/erpOrder/getOrderByGrowNum',
    [...stageListPages, ...arrangers],
    ofRound((round, call) => ok(listed(call, [orderRow(call, round)])[0])),
  ),
  route('post', 'arrange/update/upload/status', resetters('resetStatus'), resetStatus),
  route('post', 'arrange/update/upload/date', resetters('resetTime'), resetDate),
]
