import type { Area } from '../../common/area'
import { contentTeam } from '../../common/callers'
import { isLeader, notAllowed } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { TypedHelpEntry } from './records'
import { seedTypedHelp } from './seed'

const page = '/helpEntries'
const gone = refuse('该内容不存在或已删除')

const rowOf = (
  { collection }: Studio,
  { id, type, productType, helpTitle, status, createTime }: Readonly<TypedHelpEntry>,
) => ({
  id,
  status,
  help_title: helpTitle,
  create_time: createTime,
  value: collection('dictEntries').find(productType)?.value ?? null,
  typeValue: collection('dictEntries').find(type)?.value ?? null,
})

const blankEntry = {
  type: '' as number | '',
  helpTitle: '',
  productType: '' as number | '',
  status: 1,
  helpContent: '',
}

const endpoints = [
  route('post', 'sorvane/setting/helpCenter/list', page, (call) => {
    const entries = call.collection('typedHelpEntries').all().toReversed()
    const found = filterRows(entries, call.body, { helpTitle: true, status: true }).map((entry) => rowOf(call, entry))
    const pageNumber = (Number(call.body.pageNumber) || 1) - 1
    return ok({ ...pageOf(found, call.body), pageable: { pageNumber, pageSize: Number(call.body.pageSize) || 10 } })
  }),
  route('get', 'sorvane/business/helpCenter/findById/:id', page, (call) => {
    if (!isLeader(call, call.clerk)) return notAllowed()
    const entry = call.collection('typedHelpEntries').find(call.params.id)
    return entry ? ok(entry) : gone
  }),
  route('post', 'sorvane/setting/helpCenter/create', contentTeam, ({ collection, body }) => {
    const entries = collection('typedHelpEntries')
    const form = saveForm(body, blankEntry)
    if (!form.type || !form.helpTitle) return refuse('请选择类型并输入标题')
    if (!body.id) entries.insert({ ...form, createTime: momentText() })
    else if (!entries.find(body.id)) return gone
    else entries.patch(Number(body.id), form)
    return ok()
  }),
  route('put', 'sorvane/business/helpCenter/updateStatus/:id/:status', contentTeam, ({ collection, params }) => {
    const entry = collection('typedHelpEntries').find(params.id)
    if (!entry) return gone
    collection('typedHelpEntries').patch(entry.id, { status: flagOf(params.status) })
    return ok()
  }),
  route('delete', 'sorvane/setting/helpCenter/delete/:id', contentTeam, ({ collection, params }) => {
    if (!collection('typedHelpEntries').find(params.id)) return gone
    collection('typedHelpEntries').remove(params.id)
    return ok(null, '删除成功')
  }),
]

export const typedHelp: Area = {
  name: 'typedHelp',
  seeds: { entries: seedTypedHelp },
  menu: [{ directory: '素材', name: '常见问题', url: page, roles: 'everybody' }],
  endpoints: { storeApi: endpoints },
}
