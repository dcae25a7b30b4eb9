import { defineAsyncComponent } from 'vue'

export type { Customer } from './customer'

export const ReminderSettings = defineAsyncComponent(() => import('./settings/reminders/ReminderSettings.vue'))
export const DictionaryTable = defineAsyncComponent(() => import('./dictionaries/DictionaryTable.vue'))
