export { useVoucher } from './vouchers/useVoucher'
export type { VoucherKind } from './vouchers/voucherKinds'
export { default as ListExport } from './list-export/ListExport.vue'
export { useTablePrints } from './tables/useTablePrints'
