import type { Ref } from 'vue'

export interface ChatText {
  id: string
  from: string
  to: string
  text: string
  /** The text with its emoji drawn, as the service gives it. */
  html?: string
  /** Milliseconds. */
  time: number
}

/** A connection to a chat service, whichever it is. */
export interface ChatLine {
  /** The own account; empty until the service knows the user. */
  readonly me: Ref<string>
  readonly state: Ref<'opening' | 'open' | 'lost' | 'refused'>
  /** Why nothing was sent, or the text as the others see it. */
  send(to: string, text: string): Promise<ChatText | { error: string }>
  /** The next older texts with a partner; an empty list when there are no more, undefined when no answer came. */
  earlier(partner: string): Promise<ChatText[] | undefined>
  close(): void
}

/** What a chat service's program tells: a stranger's word. */
export const isText = (value: unknown): value is ChatText => {
  const text = value as Partial<ChatText> | null
  return (
    [text?.id, text?.from, text?.to, text?.text].every((part) => typeof part === 'string') &&
    Number.isFinite(text?.time) &&
    ['string', 'undefined'].includes(typeof text?.html)
  )
}

/** Texts in the order of their times. One that comes twice stands once. */
export function withTexts(known: readonly ChatText[], more: readonly ChatText[]): ChatText[] {
  const byId = new Map([...known, ...more].map((text) => [text.id, text]))
  return [...byId.values()].toSorted((one, other) => one.time - other.time)
}

/** What couldn't be sent stands before what was written since. */
export const takenBack = (text: string, draft: string) => [text, draft].filter(Boolean).join('\n')
