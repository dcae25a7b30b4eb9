import type { RoundKey } from '@/common/rounds'
import { codeTable, type CodeOf } from '@/core/blocks'
import type { KeptSale } from './add-ons/useAddOns'
import type { ResultForm } from './resultForm'

export interface SettledRound extends RoundKey {
  orderNum: string
  customerId: number | string
  /** The name of its kind of service. */
  orderTypes?: string
  /** The source of its photos. */
  selectImgStatus: string
}

export interface SettledCustomer {
  name: string
  mobile: string
}

export const steps = [
  { name: 'products', label: '产品' },
  { name: 'addOns', label: '加挑与收款' },
  { name: 'plan', label: '后续安排' },
] as const
export type Step = (typeof steps)[number]['name']

/** All that only the open dialog knows. Of the result it holds the changes, so it never brings an old value back. */
export interface SettleDraft extends KeptSale {
  step: Step
  changes: Partial<ResultForm>
}

/** What a selection can be saved as. */
export const completions = codeTable({
  completed: { code: 1, text: '选片完成' },
  running: { code: 2, text: '选片中' },
})
export type Completion = CodeOf<typeof completions>
