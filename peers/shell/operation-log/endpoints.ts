import { actions, modules, type OperationEntry } from '../../common/operationLog'
import { outOfReach, reach } from '../../common/organisation/access'
import { ok, route } from '../../kernel/endpoint'
import { filterRows, mentions, nest, pageOf, saveForm, isAmong } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'

/** The customer's phone only helps to find an entry. */
const named = ({ mobile: _mobile, ...entry }: OperationEntry) => ({
  ...entry,
  moduleName: modules.find(({ id }) => id === entry.moduleId)?.moduleName,
  actionName: actions.find(({ id }) => id === entry.actionId)?.actionName,
})

const moduleTree = () => ok(nest(modules, 'children'))

export const operationLogEndpoints = [
  route('post', 'sorvane/operLog/getOperLogList', 'everybody', (call) => {
    const { collection, body } = call
    const store = reach(call, body.storeId)
    if (!store) return outOfReach()
    const entries = collection('operationLog')
      .where({ storeId: store.id })
      .toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
    const found = filterRows(entries, body, {
      content: ({ content, orderNum, customerName, mobile }, text: string) =>
        mentions(text, content, orderNum, customerName, mobile),
      moduleId: true,
      actionId: true,
      startTime: ({ createTime }, start: string) => createTime >= start,
      endTime: ({ createTime }, end: string) => createTime <= end,
      clerkId: ({ clerkId }, ids: unknown) => isAmong(ids, clerkId),
    })
    return ok(pageOf(found.map(named), body))
  }),
  route('post', 'sorvane/operLog/getOperModules', 'everybody', moduleTree),
  route('get', 'sorvane/operLog/getOperModules', 'everybody', moduleTree),
  route('post', 'sorvane/operLog/getOperActions', 'everybody', ({ body }) =>
    ok(actions.filter(({ moduleId }) => moduleId === Number(body.id))),
  ),
  route('post', 'sorvane/operLog/insertLog', 'everybody', (call) => {
    const { collection, clerk, body } = call
    const store = reach(call)
    if (!store) return outOfReach()
    const blank = { orderId: 0, orderNum: '', growNum: '', customerId: 0, customerName: '', mobile: '' }
    const entry = saveForm(body, { ...blank, moduleId: 0, actionId: 0, content: '' })
    collection('operationLog').insert({
      ...entry,
      // not everybody who does something to an order may read its customer's phone
      mobile: collection('customers').find(entry.customerId)?.mobile ?? entry.mobile,
      storeId: store.id,
      clerkId: clerk.id,
      clerkName: clerk.name,
      createTime: momentText(),
    })
    return ok()
  }),
]
