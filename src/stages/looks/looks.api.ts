import { erpApi } from '@/common/apis'
import { roundKeyOf, type RoundKey } from '@/common/rounds'
import { bookingKinds } from '@/common/slots'

export type LookKind = 'fineLook' | 'designLook'

/** An appointment at which the customer looks at the work. */
export interface Look {
  id: number
  status: number | string
  arrangeStartDate: string
  arrangeEndDate: string | null
}

export const loadLooks = (kind: LookKind, round: RoundKey) =>
  erpApi.post<Look[] | null>('/arrange/getOrderArrangeSub', {
    ...roundKeyOf(round),
    type: bookingKinds[kind].arrangeSubType,
  })
