import { groupOrderSystem } from '@/common/apis'
import { codeTable, optionSource, reloadOptions, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export const accountStates = codeTable([
  { code: 1, text: '正常', color: 'success' },
  { code: 14, text: '已注销', color: 'info' },
  { code: 16, text: '已封禁', color: 'danger' },
  { code: 18, text: '已告警', color: 'warning' },
  { code: 19, text: '已冻结', color: 'danger' },
])
export const authStates = codeTable({
  authorised: { code: 1, text: '已授权' },
  withdrawn: { code: 2, text: '取消授权' },
})
/** Of the latest version of a program's code. */
export const versionStates = codeTable({
  uploaded: { code: 1, text: '已提交代码', color: 'primary' },
  audited: { code: 2, text: '代码审核中', color: 'warning' },
  passed: { code: 3, text: '代码审核通过', color: 'success' },
  released: { code: 4, text: '发布成功', color: 'success' },
  refused: { code: 5, text: '审核未通过', color: 'danger' },
  recalled: { code: 6, text: '审核撤回', color: 'info' },
  delayed: { code: 7, text: '审核延后', color: 'warning' },
})
export const searchStates = codeTable([
  { code: 0, text: '可被搜索' },
  { code: 1, text: '不可被搜索' },
])

/** A store's program in WeChat, which it lets the platform manage. */
export interface MiniApp {
  id: number
  appId: string
  nickName: string
  headImgUrl: string
  principalName: string
  signature: string
  searchStatus: number
  accountStatus: number
  authStatus: number
  versionStatus: number
  userVersion: string
  /** Why an audit failed or waits. */
  failureReason: string | null
  domains: string[]
  /** Ids from the first level down, joined by "/". */
  categories: string[]
}

export interface MiniAppQuery {
  appId: string
  nickName: string
  principalName: string
  accountStatus: string
  authStatus: string
  versionStatus: string
}

const folder = '/weichat/miniapp'
const send = <T = unknown>(path: string, body?: unknown) => groupOrderSystem.post<T>(`${folder}/${path}`, body)
const ask = <T>(path: string) => groupOrderSystem.get<T>(`${folder}/${path}`)

export const blankQuery = (): MiniAppQuery => ({
  appId: '',
  nickName: '',
  principalName: '',
  accountStatus: '',
  authStatus: '',
  versionStatus: '',
})
export const loadMiniApps = (query: MiniAppQuery & PageRequest<'list'>) => send<Page<MiniApp, 'list'>>('list', query)
/** Without data when it is there no longer. */
export const loadMiniApp = async (appId: string) =>
  mapData(await loadMiniApps({ ...blankQuery(), appId, pageNum: 1, pageSize: 10 }), ({ list }) =>
    list.find((app) => app.appId === appId)!,
  )

export interface CodeTemplate {
  templateId: number
  userVersion: string
  userDesc: string
}
export const codeTemplates = optionSource(() => ask<CodeTemplate[]>('template/list/0'))

export type AppCategory = {
  id: number
  name: string
  children?: AppCategory[]
}
/** The categories that a program may name in an audit; "all" for what there is to choose from. */
export const appCategories = optionSource((appId: string) => ask<AppCategory[]>(`category/${appId}`))

export interface OwnerSetting {
  contact_email: string | null
  contact_phone: string | null
  contact_qq: string | null
  contact_weixin: string | null
  notice_method: string | null
  store_expire_timestamp: string | null
}
export interface PrivacyItem {
  privacy_key: string
  privacy_text?: string | null
}
/** What a program says of the data that it uses. */
interface PrivacyGuide {
  ownerSetting: OwnerSetting | null
  /** The data in use. */
  privacyList: PrivacyItem[] | null
  /** The texts that are set already. */
  settingList: PrivacyItem[] | null
}
export const loadPrivacy = (appId: string, version: number) =>
  ask<PrivacyGuide | null>(`operate/query/privacy/setting/${appId}/${version}`)

/** By what is done: where it goes for one program, and for several. */
const paths = {
  code: ['operate/commit/code', 'batch/commit/code'],
  privacy: ['operate/set/user/privacy/setting', 'batch/set/user/privacy/setting'],
  audit: ['operate/submit/code/audit', 'batch/submit/code/audit'],
} as const
export type Step = keyof typeof paths

export const sendStep = (step: Step, form: object, appId: string) =>
  send(`${paths[step][0]}/${appId}`, { appId, ...form })
export const sendToAll = (step: Step, form: object, miniAppIds: string[]) =>
  send(paths[step][1], { miniAppIds, ...form })
/** All three steps for all programs. */
export const publishAll = (form: Record<Step, object>) =>
  send('batch/publish', {
    commitCodeParams: form.code,
    setUserPrivacySettingParams: form.privacy,
    submitCodeAuditParams: form.audit,
  })

export const release = (appId: string) => send(`operate/release/${appId}`)
export const releaseAll = (miniAppIds: string[]) => groupOrderSystem.post('/weichat/batch/release', { miniAppIds })

/** One thing about a program: its name, its picture, where it may be found. */
export async function saveInfo(what: string, appId: string, form: object) {
  const saved = await send(`operate/update/${what}/${appId}`, { appId, ...form })
  if (saved.ok && what === 'category') void reloadOptions(appCategories)
  return saved
}

export interface Registration {
  name: string
  code: string
  codeType: number
  legalPersonaWechat: string
  legalPersonaName: string
  componentPhone: string
  licenseImgPath: string
  storeId: number | ''
}
export interface RegistrationRecord extends Registration {
  id: number
  storeName: string
  state: string
  createTime: string
}
export type RegistrationQuery = Pick<Registration, 'name' | 'legalPersonaWechat' | 'legalPersonaName'>
export const register = (form: Registration) => send('register/save', form)
export const loadRegistrations = (query: RegistrationQuery & PageRequest<'list'>) =>
  send<Page<RegistrationRecord, 'list'>>('register/list', query)
