import { useAnswer } from '@/core/blocks'

/**
 * Shows the voucher of up to three flows, ready to print, until the user closes it. That of a recharge is printed at once
 * and unseen. Either ends with the component that called this, so a dialog awaits it before it closes.
 *
 *     const openVoucher = useVoucher()
 *     await openVoucher({ kind: 'payment', ids: ticked.map(({ id }) => id) })
 */
export const useVoucher = () => useAnswer(() => import('./Voucher.vue'))
