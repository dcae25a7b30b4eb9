import { computed, shallowRef } from 'vue'
import { toast } from '@/core/feedback'
import { useVoucher, type VoucherKind } from '@/printing'
import type { Flow } from '../flow'

export interface VoucherRules {
  /** The voucher of an order's payments unless given. */
  kind?: VoucherKind
  otherOrderNum?: string
  /** Flows of several stores may stand on one voucher. */
  anyStore?: boolean
  /** How too few or too many ticks are told; as an error unless given. */
  notice?: 'warning'
}

const mostFlows = 3

/** The flows that are ticked for a voucher, and printing it. */
export function useVoucherChoice(rules: () => VoucherRules = () => ({})) {
  const openVoucher = useVoucher()
  const flows = shallowRef<Flow[]>([])

  const ticked = computed({
    get: () => flows.value,
    set(wanted) {
      const first = flows.value.find(({ id }) => wanted.some((flow) => flow.id === id)) ?? wanted[0]
      flows.value = wanted.filter(({ storeId }) => rules().anyStore || storeId === first?.storeId)
      if (flows.value.length < wanted.length) toast.warning('非相同门店不能同时打印!')
    },
  })

  async function print() {
    const { kind = 'payment', otherOrderNum, notice = 'error' } = rules()
    if (!flows.value.length) return void toast[notice]('请勾选要打印的凭证')
    if (flows.value.length > mostFlows) return void toast[notice]('最多勾选三条打印凭证')
    await openVoucher({ kind, otherOrderNum, ids: flows.value.map(({ id }) => id) })
  }

  return { ticked, print }
}
