import type { OutsideTools } from '@/core/outside/runOutside'
import type { ChatNews } from '../openLine'

interface StaffService {
  script: string
  xmppURL: string
  apiURL: string
  appkey: string
  Host: string
}

interface Received {
  id: string
  from: string
  to: string
  data: string
  time: number | string
  type: string
}
interface Message {
  body: unknown
  set(fields: object): void
}
interface Connection {
  apiUrl?: string
  listen(handlers: Record<string, (event: never) => unknown>): void
  open(account: { user: string; accessToken: string; appKey: string }): void
  getUniqueId(): string
  send(body: unknown): void
  fetchHistoryMessages(query: {
    queue: string
    isGroup: boolean
    count: number
    success: (texts: Received[]) => void
    fail: () => void
  }): void
}
/** What the client uses of the chat service for staff. */
interface Kit {
  config: object
  conn: Connection
  connection: new (options: object) => Connection
  message: new (kind: 'txt' | 'read', id: string) => Message
}

/** Works the service in its frame. Can use nothing from outside itself. */
export function staffProgram({ loadScript, tell }: OutsideTools) {
  const frame = window as { WebIM?: Kit }
  const say = (news: ChatNews) => tell(news)
  const textOf = ({ id, from, to, data, time }: Received) => ({ id, from, to, text: data, time: Number(time) })
  let me = ''
  /** The account under which the service keeps past texts: the user's own, or else the partner's. */
  let keeper: string | undefined

  function connect(service: StaffService) {
    const kit = frame.WebIM!
    const config = {
      xmppURL: service.xmppURL,
      apiURL: service.apiURL,
      appkey: service.appkey,
      Host: service.Host,
      https: true,
      isHttpDNS: false,
      isMultiLoginSessions: true,
      isWindowSDK: false,
      isSandBox: false,
      isDebug: false,
      isStropheLog: false,
      autoReconnectNumMax: 5,
      autoReconnectInterval: 2,
      isWebRTC: true,
      i18n: 'us',
      isAutoLogin: true,
      p2pMessageCacheSize: 500,
      delivery: true,
      groupMessageCacheSize: 200,
      loglevel: 'ERROR',
    }
    kit.config = config
    const { appkey: appKey, xmppURL: url, apiURL: apiUrl, isHttpDNS, isMultiLoginSessions, https } = config
    const { isAutoLogin, autoReconnectNumMax, autoReconnectInterval, isStropheLog, delivery } = config
    const conn = new kit.connection({
      appKey,
      isHttpDNS,
      isMultiLoginSessions,
      https,
      url,
      apiUrl,
      isAutoLogin,
      autoReconnectNumMax,
      autoReconnectInterval,
      isStropheLog,
      delivery,
    })
    conn.apiUrl ??= apiUrl
    conn.listen({
      onOpened: () => say({ state: 'open', me }),
      onClosed: () => say({ state: 'lost' }),
      onTextMessage(message: Received) {
        say({ text: textOf(message) })
        if (message.type !== 'chat' || message.from === me) return
        const read = new kit.message('read', conn.getUniqueId())
        read.set({ id: message.id, to: message.from })
        conn.send(read.body)
      },
      onRoster() {},
      onError: ({ type }: { type?: string }) => type === 'refused' && say({ state: 'refused' }),
    })
    kit.conn = conn
  }

  const pastOf = (queue: string) =>
    new Promise<Received[]>((resolve, reject) => {
      frame.WebIM!.conn.fetchHistoryMessages({
        queue,
        isGroup: false,
        count: 10,
        success: resolve,
        fail: () => reject(new Error('no answer')),
      })
    })

  return {
    async open(service: StaffService, user: string) {
      me = user
      if (!frame.WebIM) await loadScript(service.script)
      if (!frame.WebIM!.conn) connect(service)
      frame.WebIM!.conn.open({ user, accessToken: user, appKey: service.appkey })
      return true
    },
    newId: () => frame.WebIM!.conn.getUniqueId(),
    send: (to: string, text: string, id: string) =>
      new Promise((resolve) => {
        const { conn, message } = frame.WebIM!
        const sent = new message('txt', id)
        sent.set({
          msg: text,
          to,
          chatType: 'singleChat',
          roomType: false,
          success: () => resolve({ id, from: me, to, text, time: Date.now() }),
          fail: () => resolve('连接已断开'),
        })
        conn.send(sent.body)
      }),
    async earlier(partner: string) {
      const own = keeper === partner ? [] : await pastOf(me)
      const texts = own.length || keeper === me ? own : await pastOf(partner)
      if (texts.length) keeper = own.length ? me : partner
      return texts.map(textOf)
    },
  }
}
