import { erpApi } from '@/common/apis'
import { mapData, type CallResult } from '@/core/request'
import type { PushStep, Timing } from './pushRule'

export interface PushRule extends Timing {
  id: number
  storeName: string
  stepParentId: number
  stepParentName: string
  stepId: number
  ruleName: string
  /** 1 on, 0 off. */
  status: 0 | 1
  createTime: string
  createrName: string
  updateTime: string | null
  updaterName: string | null
}

/** The parts of a message by their names; a text message has one, `text`. */
export type Message = Record<string, string>

interface SentRule extends Timing {
  id: number | null
  ruleName: string
  stepId: number
}

type Sent = { templateParams: string }
type StoredRule = PushRule & { wxPushTemplate?: Sent | null; smsPushTemplate?: Sent | null }
/** The service sends an empty list, too, where it has no template. */
type StoredTemplate = Sent | [] | null

/** How the messages of a store reach its customers. */
export interface Channel {
  /** Above the list of its rules. */
  note: string
  hasResponses: boolean
  steps(): Promise<CallResult<PushStep[] | null>>
  rules(): Promise<CallResult<PushRule[] | null>>
  /** Its message is undefined where it has none of its own. */
  rule(id: number): Promise<CallResult<{ rule: PushRule; message: Message | undefined }>>
  /** Undefined where the step has none. */
  template(stepId: number): Promise<CallResult<Message | undefined>>
  save(rule: SentRule, message: Message): Promise<CallResult<unknown>>
  turn(id: number, status: 0 | 1): Promise<CallResult<unknown>>
  remove(id: number): Promise<CallResult<unknown>>
  /** How many messages the store has sent, and how many are left of those it bought. */
  counts?: () => Promise<CallResult<{ sendNum: number; balanceNum: number }>>
  /** Of the messages that were sent. */
  recordsPath: string
}

/** Texts of the template message in their order; order number and time are the service's to fill in. */
const messageParts = ['first', 'keyword1', 'keyword2', 'keyword3', 'remark']
function readMessage({ templateParams }: Sent): Message {
  const parts = JSON.parse(templateParams) as Message
  return Object.fromEntries(messageParts.map((part) => [part, parts[part] ?? '']))
}
const writeMessage = (message: Message): Sent => ({
  templateParams: JSON.stringify(
    Object.fromEntries(messageParts.filter((part) => message[part]).map((part) => [part, message[part]])),
  ),
})

/** Only text messages are sent at the steps of this group. */
const textOnlyGroup = 27

const templateOf = (read: (sent: Sent) => Message) => (sent: StoredTemplate | undefined) =>
  sent && !Array.isArray(sent) && sent.templateParams ? read(sent) : undefined

export const officialAccount: Channel = {
  note: '通过公众号在不同的流程中给客户推送消息',
  hasResponses: true,
  steps: async () =>
    mapData(await erpApi.post<PushStep[]>('/wxPush/getPushSteps', {}), (groups) =>
      (groups ?? []).filter(({ id }) => id !== textOnlyGroup),
    ),
  rules: () => erpApi.post<PushRule[]>('/wxPush/getPushRules', {}),
  rule: async (id) =>
    mapData(await erpApi.post<StoredRule>('/wxPush/getPushRuleById', { id }), ({ wxPushTemplate, ...rule }) => ({
      rule,
      message: templateOf(readMessage)(wxPushTemplate),
    })),
  template: async (stepId) =>
    mapData(await erpApi.post<StoredTemplate>('/wxPush/getPushTemplateByStepId', { stepId }), templateOf(readMessage)),
  save: (rule, message) => erpApi.post('/wxPush/savePushRule', { ...rule, wxPushTemplate: writeMessage(message) }),
  turn: (id, status) => erpApi.post('/wxPush/updatePushRuleStatus', { id, status }),
  remove: (id) => erpApi.post('/wxPush/deletePushRule', { id }),
  recordsPath: '/wxPush/getPushRecordList',
}

const readText = ({ templateParams }: Sent): Message => ({ text: templateParams })

export const textMessages: Channel = {
  note: '通过环节流程中给客户发送短信提醒',
  hasResponses: false,
  steps: () => erpApi.get<PushStep[]>('/wxPush/getPushSteps'),
  rules: () => erpApi.get<PushRule[]>('/smsPush/getPushRules'),
  rule: async (id) =>
    mapData(await erpApi.get<StoredRule>(`/smsPush/getPushRuleById/${id}`), ({ smsPushTemplate, ...rule }) => ({
      rule,
      message: templateOf(readText)(smsPushTemplate),
    })),
  template: async (stepId) =>
    mapData(await erpApi.get<StoredTemplate>(`/smsPush/getPushTemplateByStepId/${stepId}`), templateOf(readText)),
  save: (rule, { text = '' }) =>
    erpApi.post('/smsPush/savePushRule', { ...rule, smsPushTemplate: { templateParams: text } }),
  turn: (id, status) => erpApi.post('/smsPush/updatePushRuleStatus', { id, status }),
  remove: (id) => erpApi.get(`/smsPush/deletePushRule/${id}`),
  counts: () => erpApi.get<{ sendNum: number; balanceNum: number }>('/smsPush/getStoreSmsInfo'),
  recordsPath: '/smsPush/getPushRecordList',
}
