import { storeApi } from '@/common/apis'
import type { UserInfo } from '@/common/session'
import { blankStoreFields } from '@/common/stores'

export const blankStore = () => ({
  ...blankStoreFields(),
  isMobileCode: 1,
  manageName: undefined as string | undefined,
})

/** Founds an enterprise with its first store; answers with the session in it. */
export const createStore = (store: ReturnType<typeof blankStore>) =>
  storeApi.post<UserInfo>('sorvane/store/createStore', store, { fields: { code: 'number' } })
