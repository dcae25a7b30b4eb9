import type { ProblemRow } from '../../../src/operator/problems/problems.api'
import { whoSignsInWith } from '../../common/organisation/accounts'
import { staffAtWork } from '../../common/organisation/presence'
import { operatorStoreId } from '../../common/organisation/records'
import { keepSheet } from '../../common/sheets'
import { demoFilm, picture, type Motif } from '../../demo-files'
import { isWithin, momentOf, today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, isAmong, pageOf, saveForm } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { problemPage } from '../registerPages'
import { franchiseStoreOf, franchiseStores } from '../stores/franchiseStores'

const types = { bug: '0', wish: '1', handling: '2' }
const states = { unsolved: '0', solved: '1', planned: '2', unplanned: '3', putOff: '4', handling: '5' }

const blankPlace = {
  serverId: '' as number | '',
  serverName: '',
  moduleId: '' as number | '',
  moduleName: '',
}
const blankProblem = {
  ...blankPlace,
  storeId: 0,
  /** Who reported it, of that store. */
  clerkId: '' as number | '',
  clerkName: '',
  type: types.bug,
  question: '',
  imgUrls: [] as string[],
  videoUrl: '',
  /** Mobile numbers of the operator's staff who were told. */
  notices: [] as string[],
  remark: '',
}

/** What a store has reported of the system, noted by one of the operator's staff. */
type Problem = typeof blankProblem & {
  id: number
  status: string
  finishTime: string
  createrId: number
  createTime: string
  updateTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    problems: Problem
  }
}

/** By their codes, for the spreadsheet. */
const typeNames = ['bug', '需求', '操作问题']
const stateNames = ['未解决', '已解决', '已规划', '未规划', '暂不做', '操作问题']

/** The states that a type allows; it starts in the first. */
const statesOf: Record<string, string[] | undefined> = {
  [types.bug]: [states.unsolved, states.solved],
  [types.wish]: [states.unplanned, states.planned, states.putOff],
  [types.handling]: [states.handling],
}
const finalStates = [states.solved, states.handling]

const orders = { serverId: 1, serverName: '订单', moduleId: 7, moduleName: '开单与修改' }
const production = { serverId: 1, serverName: '订单', moduleId: 8, moduleName: '制作流程' }
const customers = { serverId: 2, serverName: '客资', moduleId: 21, moduleName: '客资跟进' }
const money = { serverId: 3, serverName: '财务', moduleId: 31, moduleName: '收款' }

type Line = [status: string, place: typeof orders, question: string, motifs: Motif[], remark?: string]
const lines: Line[] = [
  [states.unsolved, production, '导入到一半断网，再次导入时提示文件名重复', ['camera', 'scene']],
  [states.handling, money, '不知道怎样把定金转到另一张订单', [], '已电话指导'],
  [states.unplanned, customers, '希望跟进记录可以发语音', []],
  [states.unsolved, orders, '套系改价后，打印的订单还是原来的金额', ['print']],
  [states.solved, money, '退款审核通过后，余额没有马上变化', ['frame'], '3.0.0 已修复'],
  [states.planned, production, '产品返工时可以选择原因', [], '排入 3.1.0'],
  [states.putOff, orders, '订单列表换成深色背景', []],
  [states.solved, customers, '批量分配时最后一条没有分出去', []],
  [states.handling, production, '选片后怎样补加照片', [], '已发送操作视频'],
]

/** The newest come first in the list, and so last into the records. */
export function seedProblems(studio: Studio) {
  const { collection } = studio
  const noters = staffAtWork({ collection }, { storeId: operatorStoreId }).slice(-4)
  const stores = franchiseStores(studio)
  lines.toReversed().forEach(([status, place, question, motifs, remark = ''], turn) => {
    const store = stores[(turn * 5) % stores.length]!
    const reporter = staffAtWork({ collection }, { storeId: store.id })[0]
    const daysAgo = lines.length - turn
    const createTime = minutesAgo(daysAgo * 31 * 60)
    const isFinished = finalStates.includes(status)
    const updateTime = isFinished || remark ? minutesAgo((daysAgo * 31 - 9) * 60) : createTime
    collection('problems').insert({
      ...blankProblem,
      ...place,
      storeId: store.id,
      clerkId: reporter?.id ?? '',
      clerkName: reporter?.name ?? store.managerName,
      type: Object.keys(statesOf).find((type) => statesOf[type]!.includes(status))!,
      status,
      question,
      remark,
      imgUrls: motifs.map((motif) => picture(motif)),
      videoUrl: motifs.length > 1 ? demoFilm : '',
      finishTime: isFinished ? updateTime : '',
      createrId: noters[turn % noters.length]!.id,
      createTime,
      updateTime,
    })
  })
}

const rowOf = ({ collection }: Studio, problem: Readonly<Problem>) => ({
  ...problem,
  storeName: collection('stores').find(problem.storeId)?.name ?? '',
  createrName: collection('clerks').find(problem.createrId)?.name ?? '',
})

function findProblems(call: Call) {
  const { body } = call
  const isIn = (moment: string, name: string) => isWithin(moment, body[`${name}StartTime`], body[`${name}EndTime`])
  return filterRows(call.collection('problems').all().toReversed(), body, {
    storeId: true,
    serverId: true,
    moduleId: true,
    question: true,
    type: true,
    status: true,
    // the page offers the staff of the store that is searched for
    createrId: ({ createrId, clerkId }, id) => isAmong(id, createrId, clerkId),
  })
    .filter(
      ({ finishTime, createTime, updateTime }) =>
        isIn(finishTime, 'finish') && isIn(createTime, 'create') && isIn(updateTime, 'update'),
    )
    .map((problem) => rowOf(call, problem))
}

function addProblem(call: Call) {
  const { collection, clerk, services } = call
  const form = saveForm(call.body, blankProblem)
  const type = String(form.type)
  const [status] = statesOf[type] ?? []
  if (!form.storeId) return refuse('请选择门店')
  if (!franchiseStoreOf(call, form.storeId)) return refuse('该门店不存在或已删除')
  if (!status) return refuse('请选择问题类型')
  if (!form.question || form.question.length > 300) return refuse('问题反馈内容长度在 1 到 300 个字符')
  if (form.imgUrls.length > 3) return refuse('上传图片不能超过3张!')
  const now = momentText()
  const moments = { createTime: now, updateTime: now, finishTime: '' }
  collection('problems').insert({ ...form, type, status, createrId: clerk.id, ...moments })
  const colleagues = form.notices.filter((account) => whoSignsInWith(call, account)?.storeId === clerk.storeId)
  for (const phone of colleagues) services.tell(`短信 ${phone}：${clerk.name}登记了新的问题反馈，请及时处理`)
  return ok()
}

function processProblem({ collection, body }: Call) {
  const problem = collection('problems').find(body.id)
  if (!problem) return refuse('该记录不存在或已删除')
  const type = String(body.type)
  const status = String(body.status)
  if (!statesOf[type]?.includes(status)) return refuse('该类型没有这个状态')
  const { remark, finishTime, ...place } = saveForm(body, { ...blankPlace, remark: '', finishTime: '' })
  const times = { finishTime: momentOf(finishTime), updateTime: momentText() }
  collection('problems').patch(problem.id, { ...place, type, status, remark, ...times })
  return ok()
}

const sheetColumns = [
  { field: 'storeName', label: '门店' },
  { field: 'clerkName', label: '反馈人' },
  { field: 'serverName', label: '系统' },
  { field: 'moduleName', label: '模块' },
  { field: 'type', label: '类型' },
  { field: 'question', label: '问题描述' },
  { field: 'status', label: '状态' },
  { field: 'remark', label: '备注' },
  { field: 'createrName', label: '创建人' },
  { field: 'createTime', label: '创建时间' },
  { field: 'updateTime', label: '更新时间' },
  { field: 'finishTime', label: '完成时间' },
]

export const problemEndpoints = [
  route('post', 'feedback/getFeedBackList', problemPage, (call) =>
    ok(pageOf(findProblems(call) satisfies ProblemRow[], call.body)),
  ),
  route('post', 'feedback/addFeedBack', problemPage, addProblem),
  route('post', 'feedback/updateFeedBack', problemPage, processProblem),
  route('post', 'feedback/exportList', problemPage, async (call) => {
    const rows = findProblems(call).map((row) => ({
      ...row,
      type: typeNames[Number(row.type)],
      status: stateNames[Number(row.status)],
    }))
    return ok(await keepSheet(call, `问题反馈_${today()}`, sheetColumns, rows))
  }),
]
