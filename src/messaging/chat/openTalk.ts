import { reactive } from 'vue'
import { draftStore } from '@/core/drafts'
import { withTexts, type ChatLine, type ChatText } from './line'

interface Unsent {
  draft: string
  /** The last text that isn't known to be sent. Sent again, it keeps its id, and the service takes it once. */
  unsure?: { id: string; text: string; to: string }
}

const { draftOf } = draftStore('chatTexts')
/** Whom something was written to that isn't known to be sent. */
export const partnersOf = async (owner: string) => Object.keys(await draftOf(owner).parts())

const joined = (...texts: string[]) => texts.filter(Boolean).join('\n')

/**
 * What the user and a partner write to each other. A text stands there as on its way until it is known to be sent; if it
 * isn't, or the page is loaded again meanwhile, it is back in the box, before what was written since. `partner` tells the
 * account to write to, where that isn't always the same.
 */
export function openTalk(line: ChatLine, owner: string, name: string, partner = () => name) {
  const kept = draftOf(owner).part<Unsent>(name)
  let unsure: Unsent['unsure']
  function change(fields: { draft?: string; sending?: string }) {
    Object.assign(talk, fields)
    const draft = joined(talk.sending, talk.draft)
    void kept.write(draft ? { draft, unsure } : undefined)
  }

  const talk = reactive({
    texts: [] as ChatText[],
    /** What is written so far. */
    draft: '',
    /** What is on its way. */
    sending: '',
    add: (...more: ChatText[]) => void (talk.texts = withTexts(talk.texts, more)),
    write: (draft: string) => change({ draft }),
    /** Tells why the draft wasn't sent, if it wasn't. */
    async send() {
      const [text, to] = [talk.draft.trim(), partner()]
      if (!text || talk.sending) return undefined
      change({ draft: '', sending: text })
      if (unsure?.text !== text || unsure.to !== to) {
        const id = await line.newId()
        unsure = id ? { id, text, to } : undefined
        change({})
      }
      const sent = unsure ? await line.send(to, text, unsure.id) : { error: '聊天服务还没有连接' }
      if ('error' in sent) {
        change({ draft: joined(text, talk.draft), sending: '' })
        return sent.error
      }
      unsure = undefined
      talk.add(sent)
      return change({ sending: '' })
    },
  })
  void kept.read().then((left) => {
    unsure ??= left?.unsure
    if (left) change({ draft: joined(left.draft, talk.draft) })
  })
  return talk
}

export type Talk = ReturnType<typeof openTalk>
