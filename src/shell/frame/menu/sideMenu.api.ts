import { storeApi } from '@/common/apis'
import type { MenuGroup } from '@/common/menu'
import { mapData } from '@/core/request'

type SentGroup = Omit<MenuGroup, 'list'> & { list?: MenuGroup['list'] }
/** The user's menu. It comes again on every route change: a failure isn't worth a message. */
export const loadMenu = async (loginType: string) =>
  mapData(
    await storeApi.get<SentGroup[]>('sorvane/permissionList', { loginType }, { quiet: true }),
    // a group in which the user may open nothing can lack its list
    (groups) => (groups ?? []).map((group): MenuGroup => ({ ...group, list: group.list ?? [] })),
  )
