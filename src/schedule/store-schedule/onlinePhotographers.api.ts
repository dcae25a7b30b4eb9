import { callApi, get, post, requestErpApi, requestStoreApi } from '@/core/request'
import { signedInUser } from '@/core/session'

export interface Photographer {
  clerkId: number
  name: string
  headUrl: string | null
  /** Offered online unless 0. */
  onlineStatus?: number | null
}

export const loadPhotographers = () =>
  callApi<Photographer[]>(
    requestStoreApi,
    get('/sorvane/StoreClerk/getArrangeUsersByPerms', { perms: 'STORE_PHOTOGRAPHER' }),
  )

export const loadOwnStore = () =>
  callApi<{ storeSetting?: { onlinePhotographer?: number | null } | null }>(
    requestStoreApi,
    get('sorvane/store/findStoreById/'),
  )

export const saveOnlineSwitch = (isOn: boolean) =>
  callApi(
    requestErpApi,
    post('/sorvane/photoControl/saveOnlinePhotographer', {
      onlinePhotographer: Number(isOn),
      storeId: signedInUser().storeId,
    }),
  )

export const saveOnlineChoice = (clerkOnIds: number[], clerkIds: number[]) =>
  callApi(requestErpApi, post('/sorvane/photoControl/saveOnLineStatus', { clerkOnIds, clerkIds }))
