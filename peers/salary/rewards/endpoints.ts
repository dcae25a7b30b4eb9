import { costType } from '../../../facts/codes'
import { executeWays, rewardTypes } from '../../../facts/salary'
import type { StoredReward } from '../../../src/salary/rewards/rewards.api'
import { allowed, inGroup, notAllowed, own } from '../../common/organisation/access'
import { askedStaff } from '../../common/organisation/sight'
import type { Reward } from '../../common/salary/rewards'
import { keepSheet } from '../../common/sheets'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, idsOf, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { amountOf } from '../../kernel/money'

export const rewardPage = '/staffSystem'
/** Whoever sees the records of all, or heads a department: seeing what a department got is no right to give it. */
export const isKeeper = (call: Call) =>
  allowed(call, 'staffSystem_seeWhole') || (allowed(call, 'staffSystem_seeDepartment') && call.clerk.isManager === 1)
const deletion = 'staffSystem_seeDelete'

/** Nobody rewards themselves, or takes their own fine back. */
function keptBy(call: Call) {
  const isAsked = askedStaff({ ...call, body: {} }, 'staffSystem')
  return ({ relatedEmployeeId }: Pick<Reward, 'relatedEmployeeId'>) =>
    relatedEmployeeId !== call.clerk.id && isAsked(relatedEmployeeId)
}

function found(call: Call) {
  const { collection, store, body } = call
  const isAsked = askedStaff(call, 'staffSystem')
  const rows = filterRows(collection('rewards').where({ storeId: store.id }), body, {
    type: true,
    reasons: 'reason',
    costBelongs: 'costBelong',
    executeWays: 'executeWay',
  })
  return rows
    .filter(
      ({ relatedEmployeeId, executeTime }) =>
        isAsked(relatedEmployeeId) && isWithin(executeTime, body.startDate, body.endDate),
    )
    .toSorted((one, other) => other.executeTime.localeCompare(one.executeTime) || other.id - one.id)
}

/** Store and person as the page wants them back. */
const pairOf = ({ collection }: Call, clerkId: number) =>
  JSON.stringify([collection('clerks').find(clerkId)?.storeId ?? 0, clerkId])
const rewardRow = (call: Call, reward: Readonly<Reward>): StoredReward => ({
  ...reward,
  relatedEmployeeEchoData: pairOf(call, reward.relatedEmployeeId),
  executeUserEchoData: pairOf(call, reward.executeUserId),
})

const blankForm = {
  relatedEmployeeId: 0,
  executeUserId: 0,
  type: 0,
  reason: 0,
  amount: '' as unknown,
  executeWay: -1,
  executeTime: '',
  costBelong: 0,
  remark: '',
  imgUrlList: [] as string[],
}

/** An entry of the store's dictionary by its name. One that was deleted since stays with the record that has it. */
function nameOf(call: Call, id: unknown, type: number, known?: { id: number; name: string }) {
  const entry = own(call, 'rewardDicts', id)
  if (entry?.type === type) return entry.name
  return known?.id === Number(id) ? known.name : undefined
}

type RewardForm = Omit<typeof blankForm, 'relatedEmployeeId' | 'executeUserId'>

/** What happened, as it is kept, or why it can't be. */
function readReward(call: Call, form: RewardForm, former?: Readonly<Reward>) {
  const type = Number(form.type)
  const reason = former?.type === type ? { id: former.reason, name: former.reasonName } : undefined
  const reasonName = nameOf(call, form.reason, type, reason)
  if (!Object.values<number>(rewardTypes).includes(type) || !reasonName) return '请选择奖罚原因'
  const cost = former && { id: former.costBelong, name: former.costBelongName }
  const costBelongName = nameOf(call, form.costBelong, costType, cost)
  if (!costBelongName) return '请选择费用归属'
  const amount = amountOf(form.amount)
  if (!amount) return '请输入奖罚金额'
  const executeWay = Number(form.executeWay)
  if (!Object.values<number>(executeWays).includes(executeWay)) return '请选择执行方式'
  if (!form.executeTime) return '请选择执行日期'
  return {
    ...form,
    type,
    reason: Number(form.reason),
    reasonName,
    costBelong: Number(form.costBelong),
    costBelongName,
    amount,
    executeWay,
  }
}

function save(call: Call) {
  const { collection, store, body } = call
  if (!isKeeper(call)) return notAllowed()
  const isKept = keptBy(call)
  const former = body.id ? own(call, 'rewards', body.id) : undefined
  if (body.id && !(former && isKept(former))) return refuse('该奖罚记录不存在或已删除')
  const { relatedEmployeeId, executeUserId, ...form } = saveForm(body, blankForm)

  const employee = collection('clerks').find(relatedEmployeeId)
  if (!employee) return refuse('请选择奖罚员工')
  if (employee.storeId !== store.id || !isKept({ relatedEmployeeId: employee.id }))
    return refuse('只能奖罚您管理的本店员工，不包括您自己')
  const executor = collection('clerks').find(executeUserId)
  if (!executor || !inGroup(call, executor.storeId)) return refuse('请选择执行人')
  const reward = readReward(call, form, former)
  if (typeof reward === 'string') return refuse(reward)

  collection('rewards').save({
    ...reward,
    id: former?.id,
    storeId: store.id,
    relatedEmployeeId: employee.id,
    relatedEmployeeName: employee.name,
    deptId: employee.departmentId,
    executeUserId: executor.id,
    executeUserName: executor.name,
    createTime: former?.createTime ?? momentText(),
  })
  return ok(null, '保存成功')
}

const typeNames: Record<number, string> = { [rewardTypes.reward]: '奖励', [rewardTypes.penalty]: '处罚' }
const wayNames: Record<number, string> = { [executeWays.cash]: '现金结算', [executeWays.withSalary]: '随工资结算' }
const sheetColumns = Object.entries({
  relatedEmployeeName: '奖罚员工',
  type: '类型',
  reasonName: '原因',
  amount: '金额',
  costBelongName: '费用归属',
  executeWay: '执行方式',
  executeTime: '执行日期',
  executeUserName: '执行人',
  remark: '备注',
}).map(([field, label]) => ({ field, label }))

export const rewardEndpoints = [
  route('post', 'evaluate/getRewardPunishmentList', rewardPage, (call) => {
    const { content, ...page } = pageOf(found(call), call.body)
    return ok({ ...page, content: content.map((reward) => rewardRow(call, reward)) })
  }),
  route('post', 'evaluate/exportGetRewardPunishmentList', rewardPage, async (call) => {
    const rows = found(call).map((reward) => ({
      ...reward,
      type: typeNames[reward.type],
      executeWay: wayNames[reward.executeWay],
    }))
    return ok(await keepSheet(call, '奖罚记录', sheetColumns, rows), '导出成功')
  }),
  route('post', 'evaluate/addRewardPunishment', rewardPage, save),
  route('post', 'evaluate/delRewardPunishment', deletion, (call) => {
    const { id, punishmentIds } = call.body
    const isKept = keptBy(call)
    const rewards = idsOf(punishmentIds ?? id).map((one) => own(call, 'rewards', one))
    if (!rewards.length || !rewards.every((reward) => reward && isKept(reward)))
      return refuse('该奖罚记录不存在或已删除')
    call.collection('rewards').remove(...rewards.map((reward) => reward!.id))
    return ok(null, '删除成功')
  }),
]
