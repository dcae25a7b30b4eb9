import { recordSource } from '@/core/blocks'
import { callApi, get, crmApi } from '@/core/request'

/** Keys are the initials of the Chinese labels. */
export type SetupSwitch =
  | 'wykzbzbt'
  | 'wykztpbc'
  | 'ddstxbx'
  | 'zjkztchj'
  | 'msdhyybzbc'
  | 'msdhyytpbc'
  | 'cjsqsjhjrcrm'
  | 'zgsfjsgjkz'
  | 'bjkfr'
  | 'followProcess'
  | 'isMobileHidden'
  | 'kzwxsh'
  | 'blddsh'
  | 'kzgjsjhysh'
  | 'yrghsh'
  | 'isSpouseUnique'
  | 'hideClosedChannels'
  | 'kzdfptx'
  | 'kzzytx'
  | 'cdsftxlrr'
  | 'cdsftxblczg'
  | 'kzyyqtx'
  | 'kzdshtx'
  | 'kzshjgtx'
  | 'kzbztx'

export type SetupColour = 'yqdgjysdm' | 'jrdgjysdm' | 'shdhysdm' | `yxd${'a' | 'b' | 'c' | 'd' | 'e' | 'f'}ysdm`

/** How a store handles its customers. */
export type CrmSetup = Partial<Record<SetupSwitch, number | string | null> & Record<SetupColour, string | null>> & {
  /** So many days before a follow-up is overdue, its staff are reminded. */
  kzjjyqqjttx?: number | string | null
}

export const isOn = (setup: CrmSetup | undefined, key: SetupSwitch) => Number(setup?.[key]) === 1

export const loadCrmSetup = () => callApi<CrmSetup>(crmApi, get('/setup/info'), { quiet: true })

/** Read with `useRecord`; whoever saves a setting reloads it. */
export const crmSetup = recordSource(loadCrmSetup)
