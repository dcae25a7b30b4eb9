import { callApi, get, post, erpApi, storeApi } from '@/core/request'
import { signedInUser } from '@/core/session'

export interface Photographer {
  clerkId: number
  name: string
  headUrl: string | null
  /** Offered online unless 0. */
  onlineStatus?: number | null
}

export const loadPhotographers = () =>
  callApi<Photographer[]>(storeApi, get('/sorvane/StoreClerk/getArrangeUsersByPerms', { perms: 'STORE_PHOTOGRAPHER' }))

export const loadOwnStore = () =>
  callApi<{ storeSetting?: { onlinePhotographer?: number | null } | null }>(
    storeApi,
    get('sorvane/store/findStoreById/'),
  )

export const saveOnlineSwitch = (isOn: boolean) =>
  callApi(
    erpApi,
    post('/sorvane/photoControl/saveOnlinePhotographer', {
      onlinePhotographer: Number(isOn),
      storeId: signedInUser().storeId,
    }),
  )

export const saveOnlineChoice = (clerkOnIds: number[], clerkIds: number[]) =>
  callApi(erpApi, post('/sorvane/photoControl/saveOnLineStatus', { clerkOnIds, clerkIds }))
