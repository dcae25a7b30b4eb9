import { defineAsyncComponent } from 'vue'
import { useAnswer } from '@/core/blocks'

export type { Customer } from './customer'
export { blockCustomer } from './blacklist/blacklist.api'

export const ReminderSettings = defineAsyncComponent(() => import('./settings/reminders/ReminderSettings.vue'))
export const DictionaryTable = defineAsyncComponent(() => import('./dictionaries/DictionaryTable.vue'))

export const CustomerPanel = defineAsyncComponent(() => import('./customer-panel/CustomerPanel.vue'))

/** Several customers may be entered before it closes, and it gives no answer: load the list again afterwards. */
export const useCustomerEntry = () => useAnswer(() => import('./customer-form/CustomerEntryDialog.vue'))
