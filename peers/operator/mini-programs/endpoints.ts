import type { AppCategory } from '../../../src/operator/mini-programs/miniApps.api'
import { ok, refuse, route, type Fields } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { miniAppPage } from '../registerPages'
import { franchiseStoreOf } from '../stores/franchiseStores'
import type { MiniApp } from './records'
import { appOf, gone, settleAudits, takeSteps, templates, type StepName } from './steps'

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

const step = (name: StepName, one: string, several: string) => [
  route('post', `weichat/miniapp/operate/${one}/:appId`, miniAppPage, (call) =>
    takeSteps(call, [call.params.appId], [name], () => call.body),
  ),
  route('post', `weichat/${several}`, miniAppPage, (call) =>
    takeSteps(call, (call.body.miniAppIds ?? []) as unknown[], [name], () => call.body),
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
    return takeSteps(call, ids, ['code', 'privacy', 'audit'], (name) => forms[name] ?? {})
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
