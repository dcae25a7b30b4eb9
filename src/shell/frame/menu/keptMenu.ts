import type { MenuGroup } from '@/common/menu'
import { localText, localValue } from '@/core/storage'

/** `menuId` of the marked item of the side menu, "aa" for none. */
export const markedMenuId = localText('codeZ')
/** The side menu as it came last. */
export const lastMenu = localValue<MenuGroup[]>('menuErpList')
