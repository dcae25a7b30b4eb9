import { localText, localValue } from '@/core/storage'

/** What the list leaves for the window that it opens. `selectStatus` 1: only with a store manager's token. */
export const authorisation = localValue<{ randomToken: string; selectStatus: number | string }>('checkStoreManager')
/** Where a window goes that may not stay. */
export const listAddress = localText('locationHref')
/** When a window last saved its selection, in milliseconds: the list loads again. */
export const lastSettled = localText('isChoosePhotosDialog')
