import type { LogEntry } from '../../../src/operator/call-log/callLog.api'
import { ok, route } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'

export const callLogPage = '/sysLogList'

export const callLogEndpoints = [
  // reading the log would fill it with itself
  route(
    'post',
    'sorvane/sysLog/fingByParams',
    callLogPage,
    ({ services, body }) => {
      const found = filterRows(services.callLog.newestFirst(), body, {
        searchParam: ({ caller }, text: string) => mentions(text, caller.store?.name, caller.clerk?.name),
        method: true,
        ip: true,
      })
      const { content, ...page } = pageOf(found, body)
      const rows = content.map(({ caller, start, end, ...call }) => ({
        ...call,
        storeName: caller.store?.name ?? '',
        userName: caller.clerk?.name ?? '',
        time: Math.round(end - start),
        createTime: momentText(new Date(performance.timeOrigin + start)),
      }))
      return ok({ ...page, content: rows satisfies LogEntry[] })
    },
    { isLogged: false },
  ),
]
