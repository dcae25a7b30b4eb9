import type { Customer as ShownCustomer } from '../../src/customers/customer'
import { blankBaby, blankCustomer, type Baby, type Customer } from '../common/customers/customer'
import { inGroup, notAllowed, own } from '../common/organisation/access'
import { isMobile } from '../common/textCodes'
import { dayOf, momentOf } from '../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../kernel/endpoint'
import { saveForm } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { amountOf } from '../kernel/money'
import { addCustomer, noteFollowUp } from './addCustomer'
import { allot } from './allot'
import { crmDictTypes, developerOf, isOpenChannel } from './choices'
import { crmSetupOf } from './crmSetup'
import { customerInCare, customerGone, customerRow, findCustomer, viewerOf } from './customerRow'
import { duplicateOf, obstacleTo } from './duplicates'
import { carryRemark } from './history'
import { customersPage } from './menu'
import { calledOf, caretakersOf, othersOf, remind } from './remind'
import { roundsOfCustomer } from './withStatus'

/** The fields of the customer form, as the log calls them. */
const labels = {
  name: '姓名',
  mobile: '手机号',
  wechatNumber: '微信号',
  sex: '性别',
  occupation: '职业',
  birthday: '生日',
  spouseName: '配偶姓名',
  spousePhone: '配偶电话',
  spouseBirthday: '配偶生日',
  province: '地区',
  city: '地区',
  country: '地区',
  address: '详细地址',
  shotType: '服务类型',
  isPregnancy: '服务类型',
  intentionDegree: '意向度',
  channelId: '渠道',
  exploiterId: '开发人',
  level: '客户等级',
  siteId: '意向门店',
  budget: '预算',
  predictTransactionTime: '预计成交',
  marryDate: '婚期',
  marryDateLunar: '婚期历法',
  marryIsLeapMonth: '婚期历法',
  expectedDay: '预产期',
  promoterName: '介绍人',
  promoterPhone: '介绍人电话',
  promoterWeixin: '介绍人微信',
  promoterRemark: '介绍备注',
  customerBabyList: '宝宝信息',
}
type Form = Pick<Customer, keyof typeof labels>
const fieldNames = Object.keys(labels) as (keyof Form)[]

/** A sent form with the types of its blank: the page writes numbers as texts, and region codes as numbers. */
function typed<T extends object>(sent: object, blank: T): T {
  const asIn: Partial<Record<string, (value: unknown) => unknown>> = {
    number: (value) => Number(value) || 0,
    string: (value) => String(value).trim(),
  }
  const fields = Object.entries(saveForm(sent, blank)).map(([name, value]) => {
    const convert = asIn[typeof blank[name as keyof T]]
    return [name, convert ? convert(value) : value]
  })
  return Object.fromEntries(fields) as T
}

function formOf(body: Fields): Form {
  const form = typed(body, Object.fromEntries(fieldNames.map((name) => [name, blankCustomer[name]])) as Form)
  for (const name of ['birthday', 'spouseBirthday', 'marryDate', 'expectedDay', 'predictTransactionTime'] as const) {
    form[name] = dayOf(momentOf(form[name]))
  }
  const babies = form.customerBabyList.map((baby) => typed<Baby>(baby, blankBaby))
  return {
    ...form,
    budget: amountOf(body.budget) ?? '',
    customerBabyList: babies.filter(
      (baby) => baby.babyName || baby.babyBirthday || baby.babyStature || baby.babyWeight,
    ),
  }
}

/** Why these values can't be a customer's. Only new ones are asked about: an older customer may name a channel that has gone. */
export function faultIn(call: Call, news: Partial<Form>) {
  const phones = [news.mobile, news.spousePhone, news.promoterPhone]
  if (phones.some((phone) => phone && !isMobile(phone))) return '请输入正确的手机号'
  if (Number(news.budget) > 99_999_999) return '预算最大为8位'
  if ('shotType' in news && own(call, 'crmDicts', news.shotType)?.type !== crmDictTypes.shotType)
    return '服务类型不能为空'
  if ('channelId' in news && !isOpenChannel(call, own(call, 'channels', news.channelId))) return '该渠道不存在或已关闭'
  const developer = call.collection('clerks').find(news.exploiterId)
  if (news.exploiterId && !(developer && inGroup(call, developer.storeId))) return '该开发人不存在'
}
const faultOf = (call: Call, news: Partial<Form>, ownId?: number) =>
  faultIn(call, news) ?? obstacleTo(call, call.store.id, news, ownId)

const isNobody = ({ name, mobile, wechatNumber }: Form) => !name && !mobile && !wechatNumber
const nobody = () => refuse('姓名、手机号、微信号请至少填写一项')

/** A text that was replaced stays readable in the log. Phones don't: not every reader may see them. */
function changesText(before: Readonly<Customer>, news: Partial<Form>) {
  const parts = (Object.keys(news) as (keyof Form)[]).map((name) => {
    const earlier = before[name]
    const isTold = typeof earlier === 'string' && earlier && labels[name] !== '地区' && !/mobile|Phone/.test(name)
    return isTold ? `${labels[name]}（原为“${earlier}”）` : labels[name]
  })
  return [...new Set(parts)].join('、')
}

function save(call: Call) {
  const form = formOf(call.body)
  if (isNobody(form)) return nobody()
  const fault = faultOf(call, form)
  if (fault) {
    const known = duplicateOf(call, call.store.id, form)
    const text = known && `${call.clerk.name}录入的客资与您的客资${calledOf(known)}重复`
    if (text) remind(call, 'duplicate', othersOf(call, caretakersOf(call, known)), text, known)
    return refuse(fault)
  }
  const customer = addCustomer(call, {
    ...form,
    storeId: call.store.id,
    sourceStoreId: (inGroup(call, call.body.sourceStoreId) ?? call.store).id,
    exploiterId: form.exploiterId || developerOf(call, form.channelId) || call.clerk.id,
    remark: String(call.body.remark ?? ''),
  })
  return ok({ customerId: allot(call, customer).id })
}

/** Some platforms give their leads with stars for digits. The page sends no such phone back, which doesn't empty it. */
const unreadablePhones = (stored: Readonly<Customer>, body: Fields) =>
  Object.fromEntries(
    (['mobile', 'spousePhone', 'promoterPhone'] as const)
      .filter((field) => !(field in body) && stored[field].includes('*'))
      .map((field) => [field, stored[field]]),
  )

function update(call: Call) {
  const customer = customerInCare(call, call.body.customerId)
  if (!customer) return customerGone()
  if (!viewerOf(call).mayEdit) return notAllowed()
  const form = { ...formOf(call.body), ...unreadablePhones(customer, call.body) }
  const changed = fieldNames.filter((name) => JSON.stringify(form[name]) !== JSON.stringify(customer[name]))
  const news: Partial<Form> = Object.fromEntries(changed.map((name) => [name, form[name]]))
  if (isNobody(form)) return nobody()
  if (news.mobile === '' && roundsOfCustomer(call, customer.id).length) return refuse('不能清空手机号')
  if ('exploiterId' in news && !crmSetupOf(call, call.store.id).developerIsEditable)
    return refuse('本店未开启“编辑开发人”')
  const fault = faultOf(call, news, customer.id)
  if (fault) return refuse(fault)
  if (changed.length) {
    call.collection('customers').patch(customer.id, { ...news, updateTime: momentText() })
    const details = changesText(customer, news)
    noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action: '修改客资', details })
  }
  carryRemark(call, customer.id, String(call.body.remark ?? ''))
  return ok()
}

function setCommunicateState(call: Call) {
  const customer = customerInCare(call, call.body.customerId)
  if (!customer) return customerGone()
  if (!viewerOf(call).mayEdit) return notAllowed()
  const isPhone = 'mobileStatus' in call.body
  const field = isPhone ? 'mobileStatus' : 'wechatStatus'
  const state = own(call, 'communicateStates', call.body[field])
  if (state?.communicateType !== (isPhone ? 1 : 2)) return refuse('该沟通状态不存在')
  const now = momentText()
  call.collection('customers').patch(customer.id, { [field]: state.id, contactTime: now, updateTime: now })
  const action = isPhone ? '标记电话状态' : '标记微信状态'
  noteFollowUp(call, { customerId: customer.id, clerkId: call.clerk.id, action, details: state.communicateName })
  return ok()
}

export const entryEndpoints = [
  route('get', 'customer/detail/:id', customersPage, (call) => {
    const customer = findCustomer(call, call.params.id)
    return customer ? ok(customerRow(call, customer) satisfies ShownCustomer) : customerGone()
  }),
  route('post', 'customer/save', 'clientResourceManage_add', save),
  route('post', 'customer/update', 'clientResourceManage_edit', update),
  route('post', 'customer/updateCommunicateStatus', 'clientResourceManage_edit', setCommunicateState),
]
