import { defineAsyncComponent } from 'vue'
import { useAnswer } from '@/core/blocks'

// These dialogs stay open after a payment and give no answer: when one has closed, whoever shows money loads it again.
//
//     const takeEarlyPayment = useEarlyPayment()
//     await takeEarlyPayment({ orderId })
//     await list.reload()

export const useEarlyPayment = () => useAnswer(() => import('./early-payment/EarlyPayment.vue'))
export const useMiddlePayment = () => useAnswer(() => import('./middle-payment/MiddlePayment.vue'))
export const useServicePayment = () => useAnswer(() => import('./service-payment/ServicePayment.vue'))
export const useLatePayment = () => useAnswer(() => import('./late-payment/LatePayment.vue'))

/** Gives money of an order back, and lists what was given back: `<RefundForm :order v-model:saving @deleted>`. */
export const RefundForm = defineAsyncComponent(() => import('./refund/RefundForm.vue'))

export { addSale, loadSelectors, type AddOnSale, type Seller } from './add-on-sales/addOnSales.api'
export { useCardSale } from './member-cards/dialogs'

// What all money is taken and given back with, for areas that have payments of their own; `early-payment/` shows the use.
export { readPaymentSettings } from './card-payment/paymentSettings'
export { useCardPayment } from './card-payment/useCardPayment'
export { default as CollectionForm } from './collection/CollectionForm.vue'
export { default as FlowPictures } from './collection/FlowPictures.vue'
export { default as FlowTable } from './collection/FlowTable.vue'
export { default as LedgerDialog } from './collection/LedgerDialog.vue'
export type { Check } from './collection/collection'
export { useCollection, type CollectionBody } from './collection/useCollection'
export { useLedger } from './collection/useLedger'
export { isInBooks, isPassed, isRefund, isVoided, type Flow, type Subject } from './flow'
export { isAbove, isNumeric, isPaidUp, isTyped, less, shareOf, type Amount } from './money'
export { default as PayMethodField } from './pay-methods/PayMethodField.vue'
export { loadStoredLines, type StoredLine } from './paid-lines/paidLines.api'
export { isCardMethod, loadPayMethods } from './pay-methods/payMethods.api'
export { removePayMethod } from './pay-methods/removePayMethod'
export { default as RefundFields } from './refund/RefundFields.vue'
export { default as RefundRecords } from './refund/RefundRecords.vue'
export type { RefundEarner } from './refund/refund.api'
export { useRefund, type RefundBody } from './refund/useRefund'
export { shareOrigins } from './shares/share'
export { moneyKinds } from './shares/moneyKinds'
export { loadStoredShares, storedEarner } from './shares/shares.api'
export { default as SharesField } from './shares/SharesField.vue'
export { useShares, type EarnerGroup, type Shares } from './shares/useShares'
export { useSplit } from './shares/useSplit'
export { useUnseenAmount } from './unseenAmount'
