export { useVoucher } from './vouchers/useVoucher'
export type { VoucherKind } from './vouchers/voucherKinds'
