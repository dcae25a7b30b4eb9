import { ref } from 'vue'
import { runOutside, type OutsideTools } from '@/core/outside/runOutside'
import { asName, asText, type ChatLine, type ChatText } from './line'

/** What each chat service's program can do for the page. */
interface ChatCalls {
  open: (...given: never[]) => unknown
  newId: () => unknown
  /** Gives the text as it was sent, or why it wasn't. */
  send: (to: string, text: string, id: string) => unknown
  earlier: (partner: string) => unknown
}
/** What it tells without being asked. */
export interface ChatNews {
  state?: 'open' | 'lost' | 'refused'
  me?: string
  text?: ChatText
}

const states = new Set<unknown>(['open', 'lost', 'refused'])
/** The services' programs try again by themselves for a while; then this does. */
const reopenEvery = 15_000

/** Runs a chat service's program where it can do no harm, and keeps it connected until it is closed. */
export function openLine<Calls extends ChatCalls & Record<keyof Calls, (...args: never[]) => unknown>>(
  program: (tools: OutsideTools) => Calls,
  given: Parameters<Calls['open']>,
  heard: (text: ChatText) => void,
): ChatLine & { ask: <Name extends keyof Calls>(name: Name, ...args: Parameters<Calls[Name]>) => Promise<unknown> } {
  const me = ref('')
  const state = ref<'opening' | 'open' | 'lost' | 'refused'>('opening')
  const outside = runOutside(program, {
    title: '在线客服',
    patience: 20_000,
    hear(news) {
      const told = (news ?? {}) as ChatNews
      me.value = asName(told.me) ?? me.value
      if (states.has(told.state)) state.value = told.state!
      const text = asText(told.text)
      if (text) heard(text)
    },
  })
  const open = async () => {
    const isReached = await outside.ask('open', ...given)
    if (!isReached && state.value === 'opening') state.value = 'lost'
  }
  void open()
  const reopening = setInterval(() => state.value === 'lost' && void open(), reopenEvery)

  return {
    me,
    state,
    ask: outside.ask,
    newId: async () => asName(await outside.ask('newId', ...([] as never))),
    async send(to, text, id) {
      const sent = await outside.ask('send', ...([to, text, id] as unknown as Parameters<Calls['send']>))
      return asText(sent) ?? { error: typeof sent === 'string' ? sent : '没有收到服务器的回应' }
    },
    async earlier(partner) {
      const texts = await outside.ask('earlier', ...([partner] as Parameters<Calls['earlier']>))
      return Array.isArray(texts) ? texts.flatMap((text) => asText(text) ?? []) : undefined
    },
    close() {
      clearInterval(reopening)
      outside.close()
    },
  }
}
