import type { Call } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import { keyOf, type RoundKey } from '../orders/records'

export interface StageRemark extends RoundKey {
  id: number
  /** Where it was written. */
  status: string
  content: string
  imgUrl: string
  clerkId: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    stageRemarks: StageRemark
  }
}

export const addRemark = (
  { collection, clerk }: Call<unknown>,
  { status = '', content = '', imgUrl = '', ...round }: Partial<StageRemark>,
) =>
  collection('stageRemarks').insert({
    ...keyOf(round),
    status: String(status),
    content,
    imgUrl,
    clerkId: clerk.id,
    createTime: momentText(),
  })
