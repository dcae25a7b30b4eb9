import type { UpgradeWebSocket, WSContext } from 'hono/ws'
import type { Studio } from '../../kernel/records'
import { serviceAccount, type ChatMessage } from './records'

/** As the settings of the demo's page give it. */
const agentToken = 'demo-agent'

type Request = Partial<{
  ref: number
  hello: { staff?: string; agent?: string }
  text: { key: string; to: string; text: string }
  history: string
  before: number
  count: number
  read: string
}>

/** Where both chat services of the demo meet: what staff write reaches the agents, and the answers come back. */
export function createChatExchange({ collection }: Studio, upgrade: UpgradeWebSocket) {
  /** Everybody who is there, in as many windows as they like. */
  const present = new Map<WSContext, string>()
  const messages = () => collection('chatMessages')

  function accountOf({ staff, agent }: NonNullable<Request['hello']>) {
    if (agent === agentToken) return serviceAccount.serverId
    const [account] = staff ? collection('chatAccounts').where({ token: staff }) : []
    return account && String(account.clerkId)
  }

  const sendTo = (socket: WSContext, news: object) => socket.send(JSON.stringify(news))

  /** What an account finds when it comes. Agents come and go: to them, whoever has got no answer waits on. */
  function waitingFor(account: string) {
    const texts = messages().where({ to: account })
    if (account !== serviceAccount.serverId) return texts.filter(({ isRead }) => !isRead)
    const hasAnswer = ({ id, from }: Readonly<ChatMessage>) =>
      messages()
        .where({ from: account, to: from })
        .some((answer) => answer.id > id)
    return texts.filter((text) => !hasAnswer(text))
  }

  function welcome(socket: WSContext, account: string | undefined) {
    if (!account) return sendTo(socket, { refusal: true })
    present.set(socket, account)
    sendTo(socket, { welcome: account })
    for (const text of waitingFor(account)) sendTo(socket, { text })
  }

  function take(socket: WSContext, from: string, { key, to, text }: NonNullable<Request['text']>) {
    const isAgent = from === serviceAccount.serverId
    const mayWrite = isAgent ? collection('clerks').find(to) : to === serviceAccount.serverId
    if (!mayWrite || !text) return null
    const [known] = messages().where({ from, key: String(key) })
    if (known) return known
    const kept = messages().insert({ key: String(key), from, to, text: String(text), time: Date.now(), isRead: false })
    for (const [other, account] of present) {
      if (other !== socket && [from, to].includes(account)) sendTo(other, { text: kept })
    }
    return kept
  }

  const pastOf = (account: string, { history, before = Infinity, count = 10 }: Request): ChatMessage[] =>
    messages()
      .all()
      .filter(({ id, from, to }) => id < before && [from, to].includes(account) && [from, to].includes(history!))
      .slice(-count)

  const answer = upgrade(() => ({
    onMessage({ data }, socket) {
      const request = JSON.parse(String(data)) as Request
      if (request.hello) return welcome(socket, accountOf(request.hello))
      const account = present.get(socket)
      if (!account) return
      const { ref } = request
      if (request.text) sendTo(socket, { ref, answer: take(socket, account, request.text) })
      if (request.history) sendTo(socket, { ref, answer: pastOf(account, request) })
      const [read] = request.read ? messages().where({ to: account, key: request.read }) : []
      if (read && !read.isRead) messages().patch(read.id, { isRead: true })
    },
    onClose: (_, socket) => void present.delete(socket),
  }))

  return { answer, breakOff: () => [...present.keys()].forEach((socket) => socket.close()) }
}
