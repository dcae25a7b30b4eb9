import { defineAsyncComponent } from 'vue'
import { useAnswer } from '@/core/blocks'

// These dialogs stay open after a payment and give no answer: when one has closed, whoever shows money loads it again.
//
//     const takeEarlyPayment = useEarlyPayment()
//     await takeEarlyPayment({ orderId, growNum })
//     await list.reload()

export const useEarlyPayment = () => useAnswer(() => import('./early-payment/EarlyPayment.vue'))
export const useMiddlePayment = () => useAnswer(() => import('./middle-payment/MiddlePayment.vue'))
export const useServicePayment = () => useAnswer(() => import('./service-payment/ServicePayment.vue'))
export const useLatePayment = () => useAnswer(() => import('./late-payment/LatePayment.vue'))

/** Gives money of an order back, and lists what was given back: `<RefundForm :order v-model:saving @deleted>`. */
export const RefundForm = defineAsyncComponent(() => import('./refund/RefundForm.vue'))

export { addSale, loadSelectors, type AddOnSale, type Seller } from './add-on-sales/addOnSales.api'
export { useCardSale } from './member-cards/dialogs'
export { loadPayMethods } from './pay-methods/payMethods.api'
