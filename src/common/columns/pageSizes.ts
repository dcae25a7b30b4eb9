import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { PageSizeKeeper } from '@/core/keptLists'

const placeOf = (screen: string) => {
  const { storeId, clerkId } = signedInUser()
  return { storeId, clerkId, routePath: encodeURIComponent(screen) }
}

export const pageSizes: PageSizeKeeper = {
  load: (screen) => erpApi.get<number>('clerk/page/num/config/info', placeOf(screen)),
  save: (screen, tableCount) => erpApi.post('clerk/page/num/config/config/change', { ...placeOf(screen), tableCount }),
}
