import type { AppCategory, CodeTemplate } from '../../../src/operator/mini-programs/miniApps.api'
import type { AuditItem } from '../../../src/operator/mini-programs/stepForms'
import { miniAppPage } from '../../common/callers'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { franchiseStoreOf } from '../stores/franchiseStores'
import type { MiniApp } from './records'

const versionStates = { uploaded: 1, audited: 2, passed: 3, released: 4 }
const secondsToPass = 5
const gone = refuse('该小程序不存在或已取消授权')

/** A program that the platform may look after. */
const appOf = ({ collection }: Studio, appId: unknown) =>
  collection('miniApps').where({ appId: String(appId), authStatus: 1 })[0]

const templates: CodeTemplate[] = [
  { templateId: 31, userVersion: '2.4.0', userDesc: '预约页面改版' },
  { templateId: 30, userVersion: '2.3.2', userDesc: '修复支付后返回空白' },
  { templateId: 28, userVersion: '2.3.0', userDesc: '新增电子相册' },
]
const categories: AppCategory[] = [
  {
    id: 150,
    name: '生活服务',
    children: [
      { id: 202, name: '婚庆服务' },
      { id: 205, name: '摄影/扩印' },
    ],
  },
  { id: 110, name: '商家自营', children: [{ id: 121, name: '美妆/洗护' }] },
]
const privacyKeys = ['UserInfo', 'PhoneNumber', 'Album']

/** WeChat has looked at it meanwhile. */
function settleAudits({ collection }: Studio) {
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
type StepName = keyof typeof steps

/** For all of them or none. */
function take(call: Call, appIds: unknown[], names: StepName[], formOf: (name: StepName) => Fields) {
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

const step = (name: StepName, one: string, several: string) => [
  route('post', `weichat/miniapp/operate/${one}/:appId`, miniAppPage, (call) =>
    take(call, [call.params.appId], [name], () => call.body),
  ),
  route('post', `weichat/${several}`, miniAppPage, (call) =>
    take(call, (call.body.miniAppIds ?? []) as unknown[], [name], () => call.body),
  ),
]

/** What is said of a program: by the last part of its path, the field that it may change. */
const infos: Record<string, (form: Fields) => Partial<MiniApp>> = {
  nickName: ({ newName }) => ({ nickName: String(newName ?? '') }),
  avatar: ({ headImgUrl }) => ({ headImgUrl: String(headImgUrl ?? '') }),
  signature: ({ signature }) => ({ signature: String(signature ?? '') }),
  searchStatus: ({ searchStatus }) => ({ searchStatus: Number(searchStatus) ? 1 : 0 }),
  domain: ({ domains }) => ({ domains: ((domains ?? []) as unknown[]).map(String) }),
  category: (form) => ({ categories: ((form.categories ?? []) as unknown[]).map(String) }),
}

export const miniAppEndpoints = [
  route('post', 'weichat/miniapp/list', miniAppPage, (call) => {
    settleAudits(call)
    const found = filterRows(call.collection('miniApps').all(), call.body, {
      appId: true,
      nickName: true,
      principalName: true,
      accountStatus: true,
      authStatus: true,
      versionStatus: true,
    })
    const page = pageOf(found, call.body, 'list')
    const list = page.list.map(({ ownerSetting: _owner, privacyTexts: _texts, submittedAt: _time, ...app }) => app)
    return ok({ ...page, list })
  }),
  route('get', 'weichat/miniapp/template/list/:type', miniAppPage, () => ok(templates)),
  route('get', 'weichat/miniapp/category/:appId', miniAppPage, (call) => {
    if (call.params.appId === 'all') return ok(categories)
    const app = appOf(call, call.params.appId)
    if (!app) return gone
    const chosen = new Set(app.categories)
    return ok(
      categories.flatMap(({ children, ...first }) => {
        const own = (children ?? []).filter(({ id }) => chosen.has(`${first.id}/${id}`))
        return own.length ? { ...first, children: own } : []
      }),
    )
  }),
  route('get', 'weichat/miniapp/operate/query/privacy/setting/:appId/:version', miniAppPage, (call) => {
    const app = appOf(call, call.params.appId)
    if (!app) return gone
    const privacyList = privacyKeys.map((privacy_key) => ({ privacy_key }))
    return ok({ ownerSetting: app.ownerSetting, privacyList, settingList: app.privacyTexts })
  }),

  ...step('code', 'commit/code', 'miniapp/batch/commit/code'),
  ...step('privacy', 'set/user/privacy/setting', 'miniapp/batch/set/user/privacy/setting'),
  ...step('audit', 'submit/code/audit', 'miniapp/batch/submit/code/audit'),
  ...step('release', 'release', 'batch/release'),
  route('post', 'weichat/miniapp/batch/publish', miniAppPage, (call) => {
    const apps = call.collection('miniApps').where({ authStatus: 1, accountStatus: 1 })
    const forms = {
      code: call.body.commitCodeParams,
      privacy: call.body.setUserPrivacySettingParams,
      audit: call.body.submitCodeAuditParams,
    } as Record<StepName, Fields>
    const ids = apps.map(({ appId }) => appId)
    return take(call, ids, ['code', 'privacy', 'audit'], (name) => forms[name] ?? {})
  }),

  route('post', 'weichat/miniapp/operate/update/:what/:appId', miniAppPage, (call) => {
    const app = appOf(call, call.params.appId)
    const change = new Map(Object.entries(infos)).get(String(call.params.what))
    if (!app || !change) return gone
    const fields = change(call.body)
    if (Object.values(fields).some((value) => value === '' || (Array.isArray(value) && !value.length)))
      return refuse('请填写完整')
    call.collection('miniApps').patch(app.id, fields)
    return ok(null, '提交成功')
  }),

  route('post', 'weichat/miniapp/register/save', miniAppPage, (call) => {
    const form = saveForm(call.body, {
      name: '',
      code: '',
      codeType: 1,
      legalPersonaWechat: '',
      legalPersonaName: '',
      componentPhone: '',
      licenseImgPath: '',
      storeId: 0,
    })
    if (!form.name || !form.code || !form.legalPersonaWechat) return refuse('请填写完整的企业信息')
    if (!franchiseStoreOf(call, form.storeId)) return refuse('该门店不存在或已删除')
    call.collection('appRegistrations').insert({ ...form, state: '等待法人确认', createTime: momentText() })
    return ok(null, '提交成功')
  }),
  route('post', 'weichat/miniapp/register/list', miniAppPage, ({ collection, body }) => {
    const found = filterRows(collection('appRegistrations').all().toReversed(), body, {
      name: true,
      legalPersonaWechat: true,
      legalPersonaName: true,
    })
    const rows = found.map((one) => ({ ...one, storeName: collection('stores').find(one.storeId)?.name ?? '' }))
    return ok(pageOf(rows, body, 'list'))
  }),
]
