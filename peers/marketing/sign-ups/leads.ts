import { activityKinds, salesStates, signUpStates } from '../../../facts/marketing'
import { activitiesOf, blankActivity, invitesFriends } from '../../common/marketing/activities'
import type { Activity } from '../../common/marketing/activities'
import { worthOf, type SignUp } from '../../common/marketing/signUps'
import { staffAtWork } from '../../common/organisation/presence'
import { keepSheet } from '../../common/sheets'
import { ok, okWith, refuse, route, type Call } from '../../kernel/endpoint'
import { isAmong, pageOf } from '../../kernel/lists'
import { amountOf, cents, sumOf, yuan } from '../../kernel/money'
import { linesOf } from '../../kernel/readSheet'
import { spreadsheet } from '../../kernel/spreadsheet'
import { activityList } from '../menu'
import { addSignUp, obstacleToSigningUp } from './addSignUp'
import { findSignUps } from './conditions'
import { rightsOf } from './ofActivity'
import { leadRow } from './signUpRow'

const ofFriends = (call: Call) =>
  activitiesOf(call, call.store.id).filter(({ activityType }) => invitesFriends(activityType))

/** The sign-ups of all activities whose customers invite friends, and of whom staff have entered without an activity. */
function findLeads(call: Call): Readonly<SignUp>[] {
  const { collection, store, body } = call
  const kinds = new Map(ofFriends(call).map(({ id, activityType }) => [id, activityType]))
  const leads = collection('signUps')
    .where({ storeId: store.id })
    .filter(({ activityId }) => !activityId || kinds.has(activityId))
    .filter(({ activityId }) => !body.activityType || isAmong(body.activityType, kinds.get(activityId)))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime))
  return findSignUps(call, leads, body)
}

/** Departments with their staff; a sign-up that came by nobody's link is the store's. */
function staffGroups({ collection, store }: Call) {
  const staff = staffAtWork({ collection }, { storeId: store.id })
  const departments = collection('departments').where({ storeId: store.id })
  const clerksOf = (departmentId: number) =>
    staff.filter((clerk) => clerk.departmentId === departmentId).map(({ id, name: value }) => ({ id, value }))
  return [
    ...departments.map(({ id, departmentName: value }) => ({ id, value, clerks: clerksOf(id) })),
    { id: '', value: '其他', clerks: [...clerksOf(0), { id: '', value: '门店' }] },
  ].filter(({ clerks }) => clerks.length)
}

interface Entry {
  name: string
  phone: string
  inviterPhone: string
  activity: Readonly<Activity> | undefined
}

/** Takes in who was entered by staff, or says why not. */
function enter(call: Call, { name, phone, inviterPhone, activity }: Entry): string | undefined {
  const { collection, store, clerk } = call
  const none = { ...blankActivity, id: 0, storeId: store.id, createrId: clerk.id, createTime: '', deletedAt: '' }
  const entered: Readonly<Activity> = activity ?? { ...none, activityType: activityKinds.invitation, form: {} }
  if (!name) return '请填写姓名'
  if (!/^1[3-9]\d{9}$/.test(phone)) return '手机号格式不正确'
  const obstacle = obstacleToSigningUp(call, entered, phone)
  if (obstacle) return obstacle
  const [inviter] = inviterPhone
    ? collection('signUps').where({ storeId: store.id, activityId: entered.id, phone: inviterPhone })
    : []
  if (inviterPhone && !inviter) return '推广人没有参加该活动'
  addSignUp(call, entered, { name, phone, ...(inviter ? { inviterId: inviter.id } : { clerkId: clerk.id }) })
}

function enterOne(call: Call) {
  const { activityType, activityId, name, phoneNumber, inviterPhone } = call.body
  const texts = { name: String(name ?? '').trim(), phone: String(phoneNumber ?? '') }
  // of a kind alone, its newest
  const activity = ofFriends(call).find(({ id, activityType: type }) =>
    activityId ? isAmong(activityId, id) : isAmong(activityType, type),
  )
  if ((activityId || activityType) && !activity) return refuse('该活动不存在或已删除')
  const fault = enter(call, { ...texts, inviterPhone: String(inviterPhone ?? ''), activity })
  return fault ? refuse(fault) : ok()
}

const titles = { name: '姓名', phone: '手机号', inviterPhone: '推广人手机号', activity: '活动标题' }
const mostRows = 5000

/** The lines that aren't taken come back as a spreadsheet that says why. */
async function importLeads(call: Call) {
  const answer = (code: number, msg: string, more = {}) => Response.json({ code, msg, ...more })
  const filled = await linesOf(call.form.get('file'), { titles, needed: ['name', 'phone'] })
  if (!filled) return answer(500, '无法识别该文件，请下载模板填写后再导入')
  if (!filled.length) return answer(500, '表格里没有客资')
  if (filled.length > mostRows) return answer(500, `每次最多导入 ${mostRows} 条客资`)
  const activities = ofFriends(call)
  const refused = filled.flatMap(({ line }) => {
    const activity = activities.find(({ shareTitle }) => shareTitle === line.activity)
    const reason = line.activity && !activity ? '没有这个活动' : enter(call, { ...line, activity })
    return reason ? [{ ...line, reason }] : []
  })
  const rightCount = filled.length - refused.length
  if (!refused.length) return answer(0, '导入成功', { rightCount, errorCount: 0 })
  const columns = Object.entries({ ...titles, reason: '失败原因' }).map(([field, label]) => ({ field, label }))
  const url = await keepSheet(call, '导入失败的客资', columns, refused)
  return answer(500, '部分客资导入失败', { rightCount, errorCount: refused.length, url })
}

export const leadEndpoints = [
  route('post', 'jia/table/allActivityTableList', activityList, (call) => {
    const { list, total } = pageOf(findLeads(call), call.body, 'list')
    return okWith({ list: list.map((signUp) => leadRow(call, signUp)), total }, { isPermission: rightsOf(call) })
  }),
  route('post', 'jia/table/allActivityTableData', activityList, (call) => {
    const leads = findLeads(call)
    const worth = leads.map(worthOf)
    const countOf = (state: number) => leads.filter(({ auditStatus }) => auditStatus === state).length
    return ok({
      signUpNum: sumOf(worth, ({ signUps }) => signUps),
      validNum: countOf(signUpStates.valid),
      waitingNum: countOf(signUpStates.waiting),
      salesNum: leads.filter(({ salesStatus }) => salesStatus === salesStates.redeemed).length,
      payMoney: yuan(sumOf(worth, ({ money }) => cents(money))),
    })
  }),
  route('post', 'jia/table/allActivityTableListExport', activityList, async (call) => {
    const ids = call.body.orderIdList
    const leads = findLeads(call).filter(({ id }) => !Array.isArray(ids) || !ids.length || isAmong(ids, id))
    const rows = leads.map((signUp) => {
      const row = leadRow(call, signUp)
      return { ...row, payMoney: amountOf(row.payMoney), salesStatus: row.salesStatus ? '已核销' : '未核销' }
    })
    const columns = {
      detailName: '姓名',
      detailPhone: '手机号',
      sourceName: '活动类型',
      shareTitle: '活动标题',
      createTime: '报名时间',
      payMoney: '付款金额',
      inviterName: '推广人',
      clerkName: '所属员工',
      auditStatus: '审核状态',
      salesStatus: '核销状态',
      salesNote: '备注',
    }
    const named = Object.entries(columns).map(([field, label]) => ({ field, label }))
    return ok(await keepSheet(call, '流程插件总报名表', named, rows))
  }),
  route('post', 'jia/table/getClerkInfo', activityList, (call) => ok(staffGroups(call))),
  route('post', 'jia/table/singleOrderImport', activityList, enterOne),
]

/** Of the upload service. */
export const importEndpoint = route('post', 'market/leads/import', activityList, importLeads)

/** Stands in for the cloud storage that keeps the template. */
export const templateEndpoint = route('get', 'demo/site/markettest/:name', 'open', () =>
  spreadsheet([Object.values(titles)], 'voza客资模板.xlsx'),
)
