import { defineAsyncComponent } from 'vue'
import { useAnswer } from '@/core/blocks'

// The dialogs save by themselves and stay open; whoever opened one loads anew when it has closed.

/** `const arrange = usePhotoControl()`, then `await arrange({ order: row })`. */
export const usePhotoControl = () => useAnswer(() => import('./PhotoControlDialog.vue'))
export const useRebooking = () => useAnswer(() => import('./rebooking/RebookingDialog.vue'))

/** The parts of the re-booking, for a dialog that shows other things beside them. */
export const RebookingForm = defineAsyncComponent(() => import('./rebooking/RebookingForm.vue'))
export const RebookingFacts = defineAsyncComponent(() => import('./rebooking/RebookingFacts.vue'))
export { default as StoreField } from './StoreField.vue'
export { askToClose, askToDrop } from './askToClose'
export { entryOf, isEdited, merged, type Entry, type Placing } from './entries'
export { useEntrySaves } from './useEntrySaves'
