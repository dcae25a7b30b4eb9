import { randomUUID } from 'node:crypto'
import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, mentions, pageOf, saveForm } from '../../kernel/lists'
import { crmDictTypes } from '../choices'
import { gone, removing } from './common'
import { settingsPage } from './menu'
import type { OnlineForm } from './records'

function formRow({ collection, request }: Call, { id, key, ...form }: Readonly<OnlineForm>) {
  const channel = collection('channels').find(form.channelId)
  return {
    ...form,
    formId: id,
    parentChannelId: channel?.parentId,
    channelName: channel?.channelName ?? '',
    shotTypeName: collection('crmDicts').find(form.shotType)?.dictName ?? '',
    postUrl: new URL(`/kestrow_open_platform/crm/goldDataForm/submit/${key}`, request.url).href,
  }
}

export const onlineFormEndpoints = [
  route('post', 'setup/goldDataForm/list', settingsPage, (call) => {
    const forms = call.collection('onlineForms').where({ storeId: call.store.id }).toReversed()
    // each of the two tabs has its own
    const isAsked = ({ channelName }: { channelName: string }) =>
      channelName.includes('小红书') === (Number(call.body.statusValue) === 1)
    const rows = filterRows(forms.map((form) => formRow(call, form)).filter(isAsked), call.body, {
      channelId: true,
      keyWords: ({ formName }, text: string) => mentions(text, formName),
    })
    return ok(pageOf(rows, call.body))
  }),

  route<Partial<OnlineForm>>('post', 'setup/goldDataForm/save', settingsPage, (call) => {
    const { collection, store, body } = call
    const forms = collection('onlineForms')
    const stored = own(call, 'onlineForms', body.id)
    if (body.id && !stored) return gone()
    const status = flagOf(body.status)
    if (stored && body.formName === undefined) return ok(void forms.patch(stored.id, { status }))

    const texts = saveForm(body, { formName: '', nameCode: '', mobileCode: '', wechatCode: '' })
    if (!texts.formName || !texts.nameCode || !texts.mobileCode) return refuse('请把表单填写完整')
    const channel = own(call, 'channels', body.channelId)
    if (!channel?.parentId) return refuse('请选择二级渠道')
    const shotType = own(call, 'crmDicts', body.shotType)
    if (shotType?.type !== crmDictTypes.shotType) return refuse('客资类型不存在')
    const { id, key = randomUUID() } = stored ?? {}
    forms.save({ ...texts, id, key, storeId: store.id, channelId: channel.id, shotType: shotType.id, status })
    return ok()
  }),

  route('get', 'setup/goldDataForm/delete/:id', settingsPage, removing('onlineForms')),
]
