import { blankStoreFields } from '@/common/stores'
import { storeApi } from '@/core/request'
import type { UserInfo } from '@/core/session'

export const blankStore = () => ({
  ...blankStoreFields(),
  isMobileCode: 1,
  manageName: undefined as string | undefined,
})

/** Founds an enterprise with its first store; answers with the session in it. */
export const createStore = (store: ReturnType<typeof blankStore>) =>
  storeApi.post<UserInfo>('sorvane/store/createStore', store)
