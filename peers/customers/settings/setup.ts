import { allowed, inGroup, notAllowed, outOfReach, own } from '../../common/organisation/access'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { flagOf, mergeForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { crmDictTypes, type CrmColor, type Intention } from '../choices'
import { setupKeys, storedSetupOf, type CrmSetup, type StoredCrmSetup } from '../crmSetup'
import { bySort, gone, secretMask } from './common'
import { changeClasses } from './intentionPeriods'
import { reminderPages, settingsPage } from './menu'
import { saveStateColours } from './stateColours'

type SentClass = Partial<Intention>

/** What whoever keeps the reminders alone may change. */
const reminderSettings: (keyof CrmSetup)[] = [
  'remindsOfUnallotted',
  'remindsOfTransfers',
  'remindsDeveloperOfOrders',
  'remindsHeadsOfOrders',
  'daysBeforeOverdue',
  'remindsOfOverdue',
  'remindsOfAudits',
  'remindsOfDecisions',
  'remindsOfRemarks',
]
const reminderKeys: string[] = reminderSettings.map((name) => setupKeys[name])
const deleted = 2
/** Behind all letters. */
const noDateDegree = 99

function objectionTo(call: Call<object>, sent: SentClass): string | undefined {
  const { collection, store } = call
  if (own(call, 'crmDicts', sent.shotType)?.type !== crmDictTypes.shotType) return '客资类型不存在'
  const stored = own(call, 'intentions', sent.id)
  if (sent.id && !stored) return '意向度已被删除，请刷新后重试'
  if (!stored || sent.canBeDelete !== deleted) return
  if (!stored.canBeDelete) return '系统默认的意向度不能删除'
  const { shotType, intentionDegree, intentionDescribe } = stored
  if (collection('customers').where({ storeId: store.id, shotType, intentionDegree }).length) {
    return `还有客资属于${intentionDescribe[0]}类，不能删除`
  }
}

function saveClass({ collection, store }: Call<object>, sent: SentClass) {
  const classes = collection('intentions')
  if (sent.canBeDelete === deleted) return classes.remove(sent.id)
  const fields = {
    intentionDescribe: sent.intentionDescribe ?? '',
    changePeriod: Number(sent.changePeriod) || 0,
    unit: Number(sent.unit) || 1,
    followDay: Number(sent.followDay) || 0,
  }
  if (sent.id) return void classes.patch(sent.id, fields)
  const noDateIntention = flagOf(sent.noDateIntention)
  const intentionDegree = noDateIntention ? noDateDegree : fields.intentionDescribe.charCodeAt(0) - 64
  classes.upsert(
    { storeId: store.id, shotType: Number(sent.shotType), intentionDegree },
    { ...fields, noDateIntention, canBeDelete: 1 - noDateIntention, createTime: momentText() },
  )
}

export const setupEndpoints = [
  route<Fields & { crmIntentionList?: SentClass[] }>('post', 'setup/save', reminderPages, (call) => {
    const { collection, store, body } = call
    const onlyReminds = Object.keys(body).every((key) => reminderKeys.includes(key))
    if (!onlyReminds && !allowed(call, settingsPage)) return notAllowed()
    if (!/^\d{0,3}$/.test(String(body[setupKeys.daysBeforeOverdue] ?? '')))
      return refuse('提醒天数须为 0 到 999 的整数')
    const classes = body.crmIntentionList ?? []
    const objection = classes.map((sent) => objectionTo(call, sent)).find(Boolean)
    if (objection) return refuse(objection)
    changeClasses(call, store.id, () => classes.forEach((sent) => saveClass(call, sent)))
    const changes = mergeForm<StoredCrmSetup>(body, Object.values(setupKeys))
    collection('crmSetups').save({ ...storedSetupOf(call, store.id), ...changes })
    saveStateColours(call, store.id, body)
    return ok()
  }),

  route('get', 'setup/getSystemColorList/:storeId', settingsPage, (call) => {
    const store = inGroup(call, call.params.storeId)
    return store ? ok(call.collection('crmColors').where({ storeId: store.id }).toSorted(bySort)) : outOfReach()
  }),
  route<{ crmColorList?: CrmColor[] }>('post', 'setup/saveSystemColorList', settingsPage, (call) => {
    const colours = call.body.crmColorList ?? []
    if (!colours.every(({ id }) => own(call, 'crmColors', id))) return gone()
    for (const sent of colours) {
      const fields = mergeForm<CrmColor>(sent, ['sort', 'backdropColor', 'fontColor', 'useTypeNameColor', 'status'])
      call.collection('crmColors').patch(sent.id, fields)
    }
    return ok(null, '保存成功')
  }),

  route('get', 'setup/yunque/info', settingsPage, ({ collection, store }) => {
    const account = collection('outsideAccounts').find(store.id)
    return ok({ name: account?.name ?? '', password: account ? secretMask : '' })
  }),
  route<{ name?: string; password?: string }>(
    'post',
    'setup/yunque/save',
    settingsPage,
    ({ collection, store, body: { name, password } }) => {
      if (!name !== !password) return refuse('请同时填写账号和密码')
      if (name) collection('outsideAccounts').save({ id: store.id, name })
      else collection('outsideAccounts').remove(store.id)
      return ok(null, '保存成功')
    },
  ),
]
