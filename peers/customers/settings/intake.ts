import { html } from 'hono/html'
import type { StoredCustomer } from '../../common/customers/customer'
import { atWork } from '../../common/organisation/presence'
import { blankClerk } from '../../common/organisation/records'
import { isMobile } from '../../common/textCodes'
import { ok, refuse, route, type Fields } from '../../kernel/endpoint'
import { htmlPage } from '../../kernel/htmlPage'
import type { Studio } from '../../kernel/records'
import { addCustomer } from '../addCustomer'
import { allot } from '../allot'
import { crmDictTypes, developerOf, isOpenChannel } from '../choices'
import { obstacleTo } from '../duplicates'
import { arrivalCodeOf } from './arrivalCodes'

// The ways by which people become customers without any staff: an outside form, and a channel's QR code.

type Lead = Pick<StoredCustomer, 'storeId' | 'channelId' | 'shotType' | 'name' | 'mobile'> & Partial<StoredCustomer>

export const noClerk = { ...blankClerk, id: 0, storeId: 0, name: '', account: '', roleIds: [], createTime: '' }
const textOf = (sent: unknown) =>
  typeof sent === 'string' || typeof sent === 'number' ? String(sent).trim().slice(0, 50) : ''

/** A closed store takes nobody's phone: nobody there would call. */
export const isClosed = ({ collection }: Studio, storeId: number) => Boolean(collection('stores').find(storeId)?.isDel)

/** Says what is wrong with a lead. Strangers don't learn who is a customer already, or is blocked. */
function takeLead({ collection }: Studio, lead: Lead): string | undefined {
  if (!isMobile(lead.mobile)) return '请输入正确的手机号'
  const nobody = { collection, store: collection('stores').find(lead.storeId)!, clerk: noClerk }
  if (obstacleTo(nobody, lead.storeId, lead)) return
  const exploiterId = atWork(nobody, lead.exploiterId)?.id ?? developerOf(nobody, lead.channelId)
  allot(nobody, addCustomer(nobody, { ...lead, exploiterId }))
}

const entryPage = (method: 'get' | 'post') =>
  route(method, 'crm/channel/entry/:id', 'open', (call) => {
    const { collection, params, form } = call
    const channel = collection('channels').find(params.id)
    if (!isOpenChannel(call, channel) || isClosed(call, channel.storeId)) {
      return htmlPage('二维码已失效', html`<h1>二维码已失效</h1>`)
    }
    const { storeId, id: channelId } = channel
    const title = collection('stores').find(storeId)!.name
    const shotType = collection('crmDicts').where({ storeId, type: crmDictTypes.shotType, status: 1 })[0]?.id ?? 0
    const name = textOf(form.get('name'))
    const mobile = textOf(form.get('mobile'))
    const arrival = call.query.arrival ? arrivalCodeOf(call, storeId) : undefined
    const note =
      method === 'get'
        ? '留下联系方式，我们会尽快联系您'
        : takeLead(call, { storeId, channelId, shotType, name, mobile, ...arrival })
    if (!note) return htmlPage(title, html`<h1>提交成功，我们会尽快联系您</h1>`)
    return htmlPage(
      title,
      html`<h1>${title}</h1>
        <p>${note}</p>
        <form method="post" enctype="multipart/form-data">
          <p><input name="name" value="${name}" placeholder="姓名" required /></p>
          <p><input name="mobile" value="${mobile}" type="tel" placeholder="手机号" required /></p>
          <button>提交</button>
        </form>`,
    )
  })

export const intakeEndpoints = [
  entryPage('get'),
  entryPage('post'),
  route<{ entry?: Fields }>('post', 'crm/goldDataForm/submit/:key', 'open', (call) => {
    const [form] = call.collection('onlineForms').where({ key: call.params.key, status: 1 })
    if (!form || isClosed(call, form.storeId)) return refuse('表单不存在或已停用')
    const { storeId, channelId, shotType } = form
    const filledIn = (code: string) => textOf(call.body.entry?.[code])
    const contacts = {
      name: filledIn(form.nameCode),
      mobile: filledIn(form.mobileCode),
      wechatNumber: filledIn(form.wechatCode),
    }
    const fault = takeLead(call, { storeId, channelId, shotType, ...contacts })
    return fault ? refuse(fault) : ok()
  }),
]
