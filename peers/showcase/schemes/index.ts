import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mergeForm, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { counterDesigner } from '../pages'
import { blankTemplate, type SchemeTypeRecord } from './records'
import { seedSchemes } from './seed'

const noType = refuse('该方案类型不存在或已删除')
const noTemplate = refuse('该拍摄模板不存在或已删除')

interface TypeForm {
  id?: number
  typeName?: string
  status?: number
  list?: { id?: number | ''; typeName?: string; status?: number }[]
}

/** Names tell the types apart where templates are filed. */
const isTaken = ({ collection, store }: Call, typeName: string, id?: number) =>
  collection('schemeTypes')
    .where({ storeId: store.id, parentId: 0, typeName })
    .some((type) => type.id !== id)

/** The second level as the form has it: entries that it lacks were taken out, nameless ones were never filled in. */
function saveBelow(call: Call, parent: Readonly<SchemeTypeRecord>, entries: NonNullable<TypeForm['list']>) {
  const types = call.collection('schemeTypes')
  const named = entries.filter(({ typeName }) => typeName)
  const ids = named.map(({ id }) => Number(id))
  for (const { id } of types.where({ parentId: parent.id })) if (!ids.includes(id)) types.remove(id)
  for (const { id, typeName = '', status = 1 } of named) {
    const known = own(call, 'schemeTypes', id)
    const author = { storeId: call.store.id, createName: call.clerk.name, createTime: momentText() }
    if (known?.parentId === parent.id) types.patch(known.id, { typeName, status })
    else types.insert({ ...author, parentId: parent.id, typeName, status })
  }
}

const typeEndpoints = [
  route('post', 'photoScheme/templateTypeList', counterDesigner, ({ collection, store, body }) => {
    const own = collection('schemeTypes').where({ storeId: store.id, parentId: 0 })
    const found = filterRows(own, body, { typeName: true, status: true })
    return ok(found.map((type) => ({ ...type, list: collection('schemeTypes').where({ parentId: type.id }) })))
  }),
  route<TypeForm>('post', 'photoScheme/addTemplateType', counterDesigner, (call) => {
    const { typeName, status = 1, list = [] } = call.body
    if (!typeName) return refuse('请输入方案类型名称')
    if (isTaken(call as Call, typeName)) return refuse('一级方案名称已存在，请重新修改')
    const author = { storeId: call.store.id, createName: call.clerk.name, createTime: momentText() }
    const type = call.collection('schemeTypes').insert({ ...author, parentId: 0, typeName, status })
    saveBelow(call as Call, type, list)
    return ok(null, '添加成功')
  }),
  /** The whole form of a type, or the name and state of one on either level. */
  route<TypeForm>('post', 'photoScheme/updTemplateType', counterDesigner, (call) => {
    const type = own(call, 'schemeTypes', call.body.id)
    if (!type) return noType
    const { typeName, status = type.status, list } = call.body
    if (!typeName) return refuse('请输入方案类型名称')
    if (!type.parentId && isTaken(call as Call, typeName, type.id)) return refuse('一级方案名称已存在，请重新修改')
    call.collection('schemeTypes').patch(type.id, { typeName, status })
    if (list) saveBelow(call as Call, type, list)
    return ok(null, '修改成功')
  }),
  route('post', 'photoScheme/delTemplateType', counterDesigner, (call) => {
    const type = own(call, 'schemeTypes', call.body.id)
    if (!type) return noType
    const types = call.collection('schemeTypes')
    types.remove(type.id, ...types.where({ parentId: type.id }).map(({ id }) => id))
    return ok()
  }),
]

const templateEndpoints = [
  route('post', 'photoScheme/templateList', counterDesigner, ({ collection, store }) => {
    const nameOf = (id: unknown) => collection('schemeTypes').find(id)?.typeName ?? ''
    const own = collection('schemeTemplates').where({ storeId: store.id }).toReversed()
    return ok(
      own.map((template) => {
        const templateTypeParentId = collection('schemeTypes').find(template.templateTypeId)?.parentId ?? ''
        return {
          ...template,
          templateTypeParentId,
          templateTypeName: nameOf(template.templateTypeId),
          templateTypeParentName: nameOf(templateTypeParentId),
        }
      }),
    )
  }),
  route('post', 'photoScheme/addTemplate', counterDesigner, ({ collection, store, clerk, body }) => {
    const form = saveForm(body, blankTemplate)
    if (!form.templateName) return refuse('请输入模板名称')
    const author = { storeId: store.id, createName: clerk.name, createTime: momentText() }
    collection('schemeTemplates').insert({ ...form, ...author })
    return ok()
  }),
  route('post', 'photoScheme/editTemplate', counterDesigner, (call) => {
    const template = own(call, 'schemeTemplates', call.body.id)
    if (!template) return noTemplate
    const form = mergeForm<typeof blankTemplate>(
      call.body,
      Object.keys(blankTemplate) as (keyof typeof blankTemplate)[],
    )
    call.collection('schemeTemplates').patch(template.id, form)
    return ok()
  }),
  route('post', 'photoScheme/setTemplateStatus', counterDesigner, (call) => {
    const template = own(call, 'schemeTemplates', call.body.id)
    if (!template) return noTemplate
    call.collection('schemeTemplates').patch(template.id, { status: Number(call.body.status) })
    return ok()
  }),
  route('post', 'photoScheme/delTemplate', counterDesigner, (call) => {
    const template = own(call, 'schemeTemplates', call.body.id)
    if (!template) return noTemplate
    call.collection('schemeTemplates').remove(template.id)
    return ok()
  }),
]

/** Templates by which shootings are planned, and the types that they are filed under. */
export const schemes: Area = {
  name: 'schemes',
  seeds: { templates: seedSchemes },
  endpoints: { groupOrderSystem: [...typeEndpoints, ...templateEndpoints] },
}
