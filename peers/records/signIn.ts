import type { Studio } from './index'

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
}

export function seedIdentities({ collection }: Studio) {
  const identities: [service: string, name: string, clerkId: number][] = [
    ['wei', '慧敏', 1],
    ['wei', '晓棠不加班', 2],
    ['wei', '新来的小伙伴', 0],
    ['ding', '周慧敏', 1],
    ['ding', '新来的小伙伴', 0],
  ]
  for (const [service, name, clerkId] of identities) {
    collection('identities').insert({ service, name, picture: '', clerkId })
  }
}
