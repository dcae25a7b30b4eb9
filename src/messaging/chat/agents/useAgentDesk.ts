import { computed, onScopeDispose, ref, reactive, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { settings } from '@/core/settings'
import { withTexts, type ChatText } from '../line'
import { openLine } from '../openLine'
import { openTalk, partnersOf, type Talk } from '../openTalk'
import { agentProgram } from './agentProgram'
import { loadPerson } from './people.api'

/** Somebody who has written since the window was opened. */
export interface Customer {
  id: string
  name: string
  picture: string
  storeName: string
  isUnread: boolean
  talk: Talk
  /** Fetched from earlier; undefined until somebody wanted to see it. */
  history?: ChatText[]
}

/** How long a name may take to come; until then, and where none comes, people are shown by their account. */
const namePatience = 5000

const isEmoji = (value: unknown): value is { symbol: string; html: string } => {
  const emoji = value as { symbol?: unknown; html?: unknown } | null
  return typeof emoji?.symbol === 'string' && emoji.symbol !== '' && typeof emoji.html === 'string'
}

/** The customer service's side: everybody who writes, the newest of them on top. */
export function useAgentDesk() {
  const customers = shallowRef<Customer[]>([])
  const openId = ref<string>()
  const emojis = shallowRef<{ symbol: string; html: string }[]>([])
  const isSeen = ref(false)

  const open = computed(() => customers.value.find(({ id }) => id === openId.value))
  const change = (id: string, fields: Partial<Customer>) =>
    (customers.value = customers.value.map((one) => (one.id === id ? { ...one, ...fields } : one)))

  async function name(id: string) {
    const person = await loadPerson(id, AbortSignal.timeout(namePatience))
    if (!person.ok) return
    const { name, head_url, store_name } = person.data
    change(id, { name: name || id, picture: head_url ?? '', storeName: store_name ?? '' })
  }

  function talkWith(id: string) {
    const known = customers.value.find((one) => one.id === id)
    if (known) return known.talk
    const talk = openTalk(line, owner, id)
    customers.value = [{ id, name: id, picture: '', storeName: '', isUnread: false, talk }, ...customers.value]
    void name(id)
    return talk
  }

  const owner = `agent ${signedInUser().clerkId}`
  const script = new URL(settings.agentChatScript, location.href).href
  const { agentChatKey, agentChatToken, operatorCompany } = settings
  const line = openLine(agentProgram, [script, agentChatKey, agentChatToken, operatorCompany], (text) => {
    const isOwn = text.from === line.me.value // written in another window
    const customerId = isOwn ? text.to : text.from
    const talk = talkWith(customerId)
    // after a break of the line, some come again
    const isKnown = talk.texts.some(({ id }) => id === text.id)
    talk.add(text)
    const isRead = isKnown || isOwn || (isSeen.value && openId.value === customerId)
    if (!isRead) change(customerId, { isUnread: true })
  })
  onScopeDispose(line.close)
  void partnersOf(owner).then((ids) => ids.forEach(talkWith))

  async function loadEmojis() {
    if (emojis.value.length) return
    const found = await line.ask('emojis')
    if (Array.isArray(found)) emojis.value = found.filter(isEmoji)
  }

  return reactive({
    customers,
    open,
    emojis,
    me: line.me,
    state: line.state,
    hasUnread: computed(() => customers.value.some(({ isUnread }) => isUnread)),
    /** The window is shown or closed: what comes meanwhile is read, or waits. */
    look(isShown: boolean) {
      isSeen.value = isShown
      if (isShown) void loadEmojis()
      if (isShown && openId.value) change(openId.value, { isUnread: false })
    },
    choose(id: string) {
      openId.value = id
      change(id, { isUnread: false })
    },
    async earlier() {
      const id = openId.value!
      const texts = await line.earlier(id)
      if (!texts) return undefined
      const history = customers.value.find((one) => one.id === id)?.history ?? []
      change(id, { history: withTexts(history, texts) })
      return texts.length > 0
    },
  })
}
