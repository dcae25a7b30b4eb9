import { crmApi } from '@/common/apis'
import { signedInUser } from '@/common/session'

/** How the rows of customers in a state are painted. */
export interface StatusColour {
  id: number
  useTypeName: string
  sort: number
  backdropColor: string | null
  fontColor: string | null
  /** Of the name in the settings; it follows `fontColor`. */
  useTypeNameColor: string | null
  /** 1 shown. */
  status: number
}

export const loadColours = () => crmApi.get<StatusColour[]>(`/setup/getSystemColorList/${signedInUser().storeId}`)
export const saveColours = (crmColorList: StatusColour[]) => crmApi.post('/setup/saveSystemColorList', { crmColorList })
