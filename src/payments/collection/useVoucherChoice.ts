import { computed, shallowRef } from 'vue'
import { toast } from '@/core/feedback'
import { useVoucher, type VoucherKind } from '@/printing'
import type { Flow } from '../flow'

export interface VoucherRules {
  /** That of an order's payments unless given. */
  kind?: VoucherKind
  otherOrderNum?: string
  /** Flows of several stores may stand on one voucher. */
  anyStore?: boolean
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
    if (!flows.value.length) return void toast.error('请勾选要打印的凭证')
    if (flows.value.length > mostFlows) return void toast.error('最多勾选三条打印凭证')
    const { kind = 'payment', otherOrderNum } = rules()
    await openVoucher({ kind, otherOrderNum, ids: flows.value.map(({ id }) => id) })
  }

  return { ticked, print }
}
