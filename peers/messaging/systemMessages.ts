import { isOperator, notAllowed } from '../common/organisation/access'
import { ok, refuse, route } from '../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../kernel/lists'
import { minutesAgo, momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'

const page = '/message_page'

const lines: [title: string, content: string, daysAgo: number][] = [
  ['元旦假期客服值班安排', '<p>元旦期间在线客服每天 <strong>9:00–21:00</strong> 值班，紧急问题请拨打服务热线。</p>', 1],
  ['12 月 20 日凌晨系统维护通知', '<p>凌晨 1:00–3:00 系统升级，期间照片同步会暂停，结束后自动继续。</p>', 9],
  ['新版选片窗口使用说明', '<p>选片窗口支持键盘操作：<em>方向键</em>切换照片，<em>空格键</em>选中。</p>', 34],
]

export const seedSystemMessages = ({ collection }: Studio) => {
  for (const [title, content, daysAgo] of lines.toReversed()) {
    collection('systemMessages').insert({ type: 1, title, content, create_time: minutesAgo(daysAgo * 1440 + 95) })
  }
}

export const systemMessageEndpoints = [
  route('post', 'sorvane/business/sysMessage/list', page, ({ collection, body }) => {
    const messages = filterRows(collection('systemMessages').all().toReversed(), body, { title: true, type: true })
    const pageable = { pageNumber: (Number(body.pageNumber) || 1) - 1, pageSize: Number(body.pageSize) || 10 }
    return ok({ ...pageOf(messages, body), pageable })
  }),
  // to every store
  route('post', 'sorvane/business/sysMessage/create', page, (call) => {
    if (!isOperator(call)) return notAllowed()
    const form = saveForm(call.body, { type: 1, title: '', content: '' })
    if (!form.title) return refuse('请输入消息标题')
    call.collection('systemMessages').insert({ ...form, create_time: momentText() })
    return ok()
  }),
]
