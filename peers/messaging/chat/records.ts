import { randomUUID } from 'node:crypto'
import type { Studio } from '../../kernel/records'

/** The account that staff write to; all agents answer as it. */
export const serviceAccount = { serverId: 'service', serviceName: '客服小影' }

export interface ChatMessage {
  id: number
  /** The sender's own: a message that comes twice is kept once. */
  key: string
  /** A staff member's id as text, or the service account. */
  from: string
  to: string
  text: string
  /** Milliseconds. */
  time: number
  /** The text has reached whom it was written to. */
  isRead: boolean
}

/** By which the chat service knows somebody. */
interface ChatAccount {
  id: number
  clerkId: number
  token: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    chatMessages: ChatMessage
    chatAccounts: ChatAccount
  }
}

export function chatTokenOf({ collection }: Studio, clerkId: number): string {
  const [account] = collection('chatAccounts').where({ clerkId })
  return (account ?? collection('chatAccounts').insert({ clerkId, token: randomUUID() })).token
}
