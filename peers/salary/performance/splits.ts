import { splitTypes } from '../../../facts/codes'
import { sharePosts } from '../../../facts/money'
import { splitEditors } from '../../common/callers'
import { own } from '../../common/organisation/access'
import type { SplitSetting } from '../../common/payments/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { flagOf } from '../../kernel/lists'
import { amountOf } from '../../kernel/money'
import { splitSettingOf } from '../../payments/splitSettings'

interface SentSetting {
  id?: unknown
  type?: unknown
  status?: unknown
  beforeType?: unknown
  masterRate?: unknown
  slaveRate?: unknown
  settingItems?: { clerkType?: unknown; rate?: unknown }[] | null
}

/** One that was never entered is 0. */
const rateOf = (sent: unknown) => amountOf(sent || 0) ?? Number.NaN
const isRate = (rate: number) => rate >= 0 && rate <= 100

const { taker, secondTaker, service } = sharePosts
/** Services know the order takers and their own staff, all else every post but that. */
const mayEarn = (type: number, post: number) =>
  type === splitTypes.service
    ? [taker, secondTaker, service].some((allowed) => allowed === post)
    : Object.values<number>(sharePosts).includes(post) && post !== service

/** The setting as it is to be kept, or what is wrong with it. */
function readSetting(call: Call<unknown>, sent: SentSetting): Omit<SplitSetting, 'id'> | string {
  const type = Number(sent.type)
  if (!Object.values<number>(splitTypes).includes(type)) return '业绩类型不正确'
  const rows = sent.settingItems ?? []
  const items = rows.filter(({ clerkType }) => clerkType)
  if (Number(sent.status) === 1 && items.length < rows.length) return '请选择分配业绩的岗位'
  if (!items.every(({ clerkType }) => mayEarn(type, Number(clerkType)))) return '该岗位不能分配这项业绩'
  const setting = {
    ...splitSettingOf(call, call.store.id, type),
    status: flagOf(sent.status),
    beforeType: flagOf(sent.beforeType),
    masterRate: rateOf(sent.masterRate),
    slaveRate: rateOf(sent.slaveRate),
    settingItems: items.map(({ clerkType, rate }) => ({ clerkType: Number(clerkType), rate: rateOf(rate) })),
  }
  const { masterRate, slaveRate, settingItems } = setting
  if (![masterRate, slaveRate, ...settingItems.map(({ rate }) => rate)].every(isRate)) return '业绩比例应为0到100'
  const isTwice = new Set(settingItems.map(({ clerkType }) => clerkType)).size < settingItems.length
  return isTwice ? '同一岗位只能添加一次' : setting
}

export const splitEditorEndpoints = [
  // all of them or none
  route<SentSetting[]>('post', 'achievement/updateAchievementSettings', splitEditors, (call) => {
    const settings = (Array.isArray(call.body) ? call.body : []).map((sent) => readSetting(call, sent))
    const fault = settings.find((setting) => typeof setting === 'string')
    if (fault || !settings.length) return refuse(fault ?? '请填写业绩分配比例')
    for (const { storeId, type, ...fields } of settings as Omit<SplitSetting, 'id'>[])
      call.collection('splitSettings').upsert({ storeId, type }, fields)
    return ok(null, '保存成功')
  }),
  route<SentSetting>('post', 'achievement/updateAchievementSetting', splitEditors, (call) => {
    const setting = own(call, 'splitSettings', call.body.id)
    if (!setting) return refuse('该业绩设置不存在')
    const changed = readSetting(call, { ...setting, ...call.body, type: setting.type })
    if (typeof changed === 'string') return refuse(changed)
    call.collection('splitSettings').patch(setting.id, changed)
    return ok(null, '保存成功')
  }),
]
