import { localText } from '@/core/storage'

/** `menuId` of the marked item of the side menu, "aa" for none. */
export const markedMenuId = localText('codeZ')
