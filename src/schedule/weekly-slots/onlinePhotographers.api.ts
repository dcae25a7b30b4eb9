import { erpApi, storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'

export interface Photographer {
  clerkId: number
  name: string
  headUrl: string | null
  /** Offered online unless 0. */
  onlineStatus?: number | null
}

export const loadPhotographers = () =>
  storeApi.get<Photographer[]>('/sorvane/StoreClerk/getArrangeUsersByPerms', { perms: 'STORE_PHOTOGRAPHER' })

export interface OwnStore {
  storeSetting?: { onlinePhotographer?: number | null } | null
}
export const loadOwnStore = () => storeApi.get<OwnStore>('sorvane/store/findStoreById/')

export const saveOnlineSwitch = (isOn: boolean) =>
  erpApi.post('/sorvane/photoControl/saveOnlinePhotographer', {
    onlinePhotographer: Number(isOn),
    storeId: signedInUser().storeId,
  })

export const saveOnlineChoice = (clerkOnIds: number[], clerkIds: number[]) =>
  erpApi.post('/sorvane/photoControl/saveOnLineStatus', { clerkOnIds, clerkIds })
