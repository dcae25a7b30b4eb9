import type { OutsideTools } from '@/core/outside/runOutside'
import type { ChatNews } from '../openLine'

interface Message {
  messageType: string
  messageUId?: string
  /** Of one that was just sent, the service may tell no more than its text and time. */
  senderUserId?: string
  targetId?: string
  sentTime: number
  content: { content: string }
}
interface Handlers<Result extends unknown[]> {
  onSuccess: (...result: Result) => void
  onError: (code: Constant) => void
}
/** The kit names its codes; what they are is its own affair. */
type Constant = string | number
/** What the client uses of the chat service for the operator's agents. */
interface Kit {
  RongIMClient: {
    init(appKey: string): void
    setConnectionStatusListener(listener: { onChanged: (status: Constant) => void }): void
    setOnReceiveMessageListener(listener: { onReceived: (message: Message) => void }): void
    connect(token: string, handlers: Handlers<[userId: string]> & { onTokenIncorrect: () => void }): void
    getInstance(): {
      sendMessage(kind: Constant, to: string, message: object, handlers: Handlers<[Message]>): void
      getHistoryMessages(
        kind: Constant,
        partner: string,
        before: null,
        count: number,
        handlers: Handlers<[Message[], boolean]>,
      ): void
    }
  }
  RongIMLib: {
    RongIMEmoji: { init(): void; emojis: { innerHTML: string }[]; symbolToHTML(text: string): string }
    TextMessage: new (fields: object) => { content: string }
  }
}

/** Works the service in its frame. Can use nothing from outside itself. */
export function agentProgram({ loadScript, tell }: OutsideTools) {
  const frame = window as unknown as Partial<Kit>
  const say = (news: ChatNews) => tell(news)
  /** The kit's lists of constants, wherever it keeps them. */
  const constants = () =>
    [frame.RongIMLib!, frame.RongIMClient!]
      .flatMap((part) => [part, ...Object.values(part)])
      .filter((list): list is Record<string, Constant> => ['object', 'function'].includes(typeof list) && list !== null)
  const valueOf = (name: string) => constants().find((list) => name in list)?.[name] ?? name
  const is = (value: Constant, name: string) =>
    value === name || constants().some((list) => name in list && list[name] === value)
  const errors: Record<string, string> = {
    TIMEOUT: '超时',
    UNKNOWN_ERROR: '未知错误',
    REJECTED_BY_BLACKLIST: '在黑名单中，无法向对方发送消息',
    NOT_IN_DISCUSSION: '不在讨论组中',
    NOT_IN_GROUP: '不在群组中',
    NOT_IN_CHATROOM: '不在聊天室中',
  }
  let me = ''
  let extra: object = {}
  /** Sent again, a text stays the same message: the service takes it once. */
  let last: { id: string; message: object } | undefined

  /** Line breaks travel as markup, and emoji are the service's; everything else is text, whatever it looks like. */
  function draw(text: string) {
    const escaped = text.replace(/<br\s*\/?>/gi, '\n').replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
    return frame.RongIMLib!.RongIMEmoji.symbolToHTML(escaped).replaceAll('\n', '<br>')
  }
  function textOf({ messageUId, senderUserId: from = me, targetId, sentTime: time, content }: Message, partner = from) {
    const text = content.content
    const to = targetId ?? (from === me ? partner : me)
    return { id: messageUId ?? `${from} ${time} ${text}`, from, to, text, html: draw(text), time }
  }

  return {
    async open(script: string, appKey: string, token: string, company: string) {
      if (!frame.RongIMClient) {
        await loadScript(script)
        const { RongIMClient: client, RongIMLib } = frame as Kit
        client.init(appKey)
        RongIMLib.RongIMEmoji.init()
        client.setConnectionStatusListener({
          onChanged(status) {
            const losses = ['DISCONNECTED', 'NETWORK_UNAVAILABLE', 'KICKED_OFFLINE_BY_OTHER_CLIENT']
            if (losses.some((loss) => is(status, loss))) say({ state: 'lost' })
            if (is(status, 'CONNECTED') && me) say({ state: 'open', me })
          },
        })
        client.setOnReceiveMessageListener({
          onReceived: (message) => message.messageType === 'TextMessage' && say({ text: textOf(message) }),
        })
        extra = { name: '客服', company }
      }
      frame.RongIMClient!.connect(token, {
        onSuccess(userId) {
          me = userId
          say({ state: 'open', me })
        },
        onTokenIncorrect: () => say({ state: 'refused' }),
        onError: () => say({ state: 'lost' }),
      })
      return true
    },
    newId: () => `${Date.now()} ${Math.random()}`,
    send: (to: string, text: string, id: string) =>
      new Promise((resolve) => {
        const { RongIMClient: client, RongIMLib } = frame as Kit
        const content = text.replaceAll('\n', '<br>')
        if (last?.id !== id) last = { id, message: new RongIMLib.TextMessage({ content, extra }) }
        client.getInstance().sendMessage(valueOf('PRIVATE'), to, last.message, {
          onSuccess: (sent) => resolve(textOf(sent, to)),
          onError: (code) => resolve(errors[Object.keys(errors).find((name) => is(code, name)) ?? ''] ?? String(code)),
        })
      }),
    earlier: (partner: string) =>
      new Promise((resolve, reject) => {
        frame.RongIMClient!.getInstance().getHistoryMessages(valueOf('PRIVATE'), partner, null, 5, {
          onSuccess: (found, isFound) => resolve(isFound ? found.map((message) => textOf(message, partner)) : []),
          onError: reject,
        })
      }),
    emojis: () =>
      frame.RongIMLib!.RongIMEmoji.emojis.map(({ innerHTML }) => {
        const box = document.createElement('div')
        box.innerHTML = innerHTML
        return { symbol: box.firstElementChild?.getAttribute('name') ?? '', html: innerHTML }
      }),
  }
}
