/** A WeChat ("wei") or DingTalk ("ding") user. */
export interface Identity {
  id: number
  service: string
  name: string
  picture: string
  /** The staff member whose account it is bound to; 0 for none. */
  clerkId: number
}

export interface TextCode {
  id: number
  phone: string
  code: string
  /** Milliseconds since the epoch. */
  expires: number
  /** How often another code was tried in its place. */
  misses: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    identities: Identity
    textCodes: TextCode
  }
}
