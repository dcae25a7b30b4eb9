import type { CodeTemplate } from '../../../src/operator/mini-programs/miniApps.api'
import type { AuditItem } from '../../../src/operator/mini-programs/stepForms'
import { ok, refuse, type Call, type Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { MiniApp } from './records'

/** The way of a program's code to its users. */
export const versionStates = { uploaded: 1, audited: 2, passed: 3, released: 4 }
const secondsToPass = 5
export const gone = refuse('该小程序不存在或已取消授权')

/** A program that the platform may look after. */
export const appOf = ({ collection }: Studio, appId: unknown) =>
  collection('miniApps').where({ appId: String(appId), authStatus: 1 })[0]

export const templates: CodeTemplate[] = [
  { templateId: 31, userVersion: '2.4.0', userDesc: '预约页面改版' },
  { templateId: 30, userVersion: '2.3.2', userDesc: '修复支付后返回空白' },
  { templateId: 28, userVersion: '2.3.0', userDesc: '新增电子相册' },
]

/** WeChat has looked at the programs meanwhile. */
export function settleAudits({ collection }: Studio) {
  for (const { id, submittedAt } of collection('miniApps').where({ versionStatus: versionStates.audited })) {
    const isOver = Date.parse(momentText()) - Date.parse(submittedAt) >= secondsToPass * 1000
    if (isOver) collection('miniApps').patch(id, { versionStatus: versionStates.passed })
  }
}

type App = Readonly<MiniApp>
/** What each step does to a program, or why WeChat refuses it. */
const steps: Record<'code' | 'privacy' | 'audit' | 'release', (app: App, form: Fields) => Partial<MiniApp> | string> = {
  code(_app, { templateId, userVersion }) {
    const template = templates.find((one) => one.templateId === Number(templateId))
    if (!template) return '请选择代码模板'
    const version = String(userVersion || template.userVersion)
    return { versionStatus: versionStates.uploaded, userVersion: version, failureReason: null }
  },
  privacy: (_app, { ownerSetting, privacySettingList }) => ({
    ownerSetting: (ownerSetting ?? null) as MiniApp['ownerSetting'],
    privacyTexts: (privacySettingList ?? []) as MiniApp['privacyTexts'],
  }),
  audit({ versionStatus, categories: own }, { item_list: pages }) {
    if ([versionStates.audited, versionStates.released].includes(versionStatus))
      return '当前版本已在审核中或已发布，请先上传新的代码'
    const isOwn = ({ first_id, second_id, third_id }: Partial<AuditItem>) =>
      own.includes([first_id, second_id, third_id].filter(Boolean).join('/'))
    if (!((pages ?? []) as AuditItem[]).every(isOwn)) return '请选择小程序已设置的类目'
    return { versionStatus: versionStates.audited, submittedAt: momentText(), failureReason: null }
  },
  release: ({ versionStatus }) =>
    versionStatus === versionStates.passed ? { versionStatus: versionStates.released } : '只有审核通过的版本才能发布',
}
export type StepName = keyof typeof steps

/** Takes these steps for all of the programs, or for none. */
export function takeSteps(call: Call, appIds: unknown[], names: StepName[], formOf: (name: StepName) => Fields) {
  const { collection } = call
  settleAudits(call)
  if (!appIds.length) return refuse('请先选择小程序')
  const apps = appIds.map((appId) => appOf(call, appId))
  const changes: [number, Partial<MiniApp>][] = []
  for (const app of apps) {
    if (!app) return gone
    let next: App = app
    for (const name of names) {
      const change = steps[name](next, formOf(name))
      if (typeof change === 'string') return refuse(`${app.nickName}：${change}`)
      next = { ...next, ...change }
    }
    changes.push([app.id, next])
  }
  for (const [id, next] of changes) collection('miniApps').patch(id, next)
  return ok(null, '提交成功')
}
