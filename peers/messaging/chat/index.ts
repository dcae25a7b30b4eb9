import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { isOperator } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { serviceAccount } from './records'

export const exchangeAddress = '/demoChat'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')

/** The frame in which it runs reaches nothing under the page's address, so the script names the studio's own. */
const script = (kit: string) => (call: Call) => {
  const exchange = new URL(exchangeAddress, call.request.url).href.replace(/^http/, 'ws')
  const facts = JSON.stringify({ exchange })
  return new Response(`{ const facts = ${facts}\n${read('socket.js')}\n${read(kit)} }`, {
    headers: { 'content-type': 'text/javascript; charset=utf-8', 'cache-control': 'no-store' },
  })
}

export const chatEndpoints = [
  route('get', 'demo/chat/staff', 'open', script('staffKit.js')),
  route('get', 'demo/chat/agents', 'open', script('agentKit.js')),
  // for the agents, who answer the staff of all stores
  route('post', 'sorvane/storeClerk/userInfo', 'everybody', (call) => {
    const clerk = isOperator(call) && call.collection('clerks').find(call.body.userId)
    if (!clerk) return refuse('该用户不存在')
    const store = call.collection('stores').find(clerk.storeId)
    return ok({ name: clerk.name, head_url: clerk.headUrl, store_name: store?.name ?? null })
  }),
]

const lines: [isOwn: boolean, text: string, hoursAgo: number][] = [
  [true, '你好，昨天导入的照片同步很慢，是什么原因？', 50],
  [false, '您好，请看一下图片服务器监控里的剩余空间，低于 5% 时同步会变慢。', 49.8],
  [true, '清理以后好了，谢谢！', 49],
  [false, '不客气，有问题随时找我们。', 48.9],
]

export function seedChat({ collection }: Studio) {
  const { serverId } = serviceAccount
  lines.forEach(([isOwn, text, hoursAgo], index) =>
    collection('chatMessages').insert({
      key: `seed-${index}`,
      from: isOwn ? '1' : serverId,
      to: isOwn ? serverId : '1',
      text,
      time: new Date(minutesAgo(hoursAgo * 60).replace(' ', 'T')).getTime(),
      isRead: true,
    }),
  )
}
