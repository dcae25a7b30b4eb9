import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { shown, type Reminder } from './records'

/** The signed-in user's reminders, newest first. */
const own = ({ collection, clerk }: Call) => collection('reminders').where({ clerkId: clerk.id }).reverse()

const conditions = {
  remindType: ({ remindType }: Reminder, wanted: string) => remindType === String(wanted),
  status: true as const,
}

function find(call: Call) {
  return own(call).find(({ id }) => id === Number(call.params.id))
}
const gone = () => refuse('该信息已被删除')

export const reminderEndpoints = [
  route('post', 'customer/remind/list', 'everybody', (call) => {
    const page = pageOf(filterRows(own(call), call.body, conditions), call.body)
    return ok({ ...page, content: page.content.map((reminder) => shown(call, reminder)) })
  }),
  route('get', 'customer/remind/count', 'everybody', (call) =>
    ok({ unReadNum: own(call).filter(({ status }) => status === 0).length }),
  ),
  route('get', 'customer/remind/read/:id', 'everybody', (call) => {
    const reminder = find(call)
    if (!reminder) return gone()
    call.collection('reminders').patch(reminder.id, { status: 1 })
    return ok()
  }),
  route('get', 'customer/remind/readAll', 'everybody', (call) => {
    for (const { id } of filterRows(own(call), call.query, conditions)) {
      call.collection('reminders').patch(id, { status: 1 })
    }
    return ok()
  }),
  // the page offers this among the reminders that were read; the unread ones stay
  route('get', 'customer/remind/deleteAll', 'everybody', (call) => {
    const read = filterRows(own(call), call.query, conditions).filter(({ status }) => status === 1)
    call.collection('reminders').remove(...read.map(({ id }) => id))
    return ok()
  }),
  route('get', 'customer/remind/deleteById/:id', 'everybody', (call) => {
    const reminder = find(call)
    if (!reminder) return gone()
    call.collection('reminders').remove(reminder.id)
    return ok()
  }),
]
