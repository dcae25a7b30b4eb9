export { asNow, asSeen, onlyOnce } from './rowsAgain'
export { cleanHtml } from './cleanHtml'
export { asTexts, codeTable, type CodeOf, type CodeTable } from './codeTable'
export { default as EmptyNote } from './EmptyNote.vue'
export { exportList, fetchFile, mayHoldMore } from './exportList'
export { filledForm, untoldIn, withoutUntold } from './filledForm'
export { default as FormDialog } from './FormDialog.vue'
export { default as FormDialogPage } from './FormDialogPage.vue'
export type { List } from './listLoads'
export { lossOfAll, runAction, runDelete, sendKnowing, type Loss } from './runAction'
export { default as SafeHtml } from './SafeHtml.vue'
export { unmark, useFormControl } from './useFormControl'
export { useFormDialog } from './useFormDialog'
export { useLatest } from './useLatest'
export { useList } from './useList'
export { useLoaded, type Loaded } from './useLoaded'
export { choicesOf, optionSource, recordSource, reloadOptions, useOptions, useRecord, withPresent } from './useOptions'
export { usePagedList, withoutPageSize, type Page, type PagedList, type PageRequest } from './usePagedList'
export { useRowMenu, type MenuEntry } from './useRowMenu'
export { default as FormGrid } from './FormGrid.vue'
export { default as FormPage } from './FormPage.vue'
export { default as PlainDialog } from './PlainDialog.vue'
export { default as SideDrawer } from './SideDrawer.vue'
export { default as SideList } from './SideList.vue'
export { default as SplitPage } from './SplitPage.vue'
export { default as TabsPage } from './TabsPage.vue'
export { useCodeWait, usePolling } from './timers'
export { useAnswer } from './useAnswer'
export {
  hasAllFiles,
  isArriving,
  onceWhole,
  useArrival,
  useArriving,
  useHolding,
  useLateChoice,
  useTypedSearch,
} from './useArriving'
export { useEscape } from './useEscape'
export { useLink, useShown, useShownAgain, whileShown } from './useShown'
export { useNewDay, useToday } from './useToday'
export { saveSharedText, sendChange, takeInChanges, tellIfGone, unanswered, type Texts } from './takeInChanges'
export { useSingleSave, type Doubt } from './useSingleSave'
