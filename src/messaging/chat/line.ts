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
  /** By which the service knows a text, however often it is sent; undefined where it can't be reached. */
  newId(): Promise<string | undefined>
  /** Why nothing was sent, or the text as the others see it. */
  send(to: string, text: string, id: string): Promise<ChatText | { error: string }>
  /** The next older texts with a partner; an empty list when there are no more, undefined when no answer came. */
  earlier(partner: string): Promise<ChatText[] | undefined>
  close(): void
}

/** Services know accounts and texts by numbers, too. */
const isName = (value: unknown) => ['string', 'number'].includes(typeof value)
export const asName = (value: unknown) => (isName(value) ? String(value) : undefined)

/** What a chat service's program tells: a stranger's word. */
export function asText(value: unknown): ChatText | undefined {
  const { id, from, to, text, html, time } = (value ?? {}) as Partial<ChatText>
  const isWhole = [id, from, to].every(isName) && typeof text === 'string' && Number.isFinite(time)
  if (!isWhole || !['string', 'undefined'].includes(typeof html)) return undefined
  return { id: String(id), from: String(from), to: String(to), text, html, time: time! }
}

/** Texts in the order of their times. One that comes twice stands once. */
export function withTexts(known: readonly ChatText[], more: readonly ChatText[]): ChatText[] {
  const byId = new Map([...known, ...more].map((text) => [text.id, text]))
  return [...byId.values()].toSorted((one, other) => one.time - other.time)
}
