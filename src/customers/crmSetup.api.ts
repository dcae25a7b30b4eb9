import { crmApi } from '@/common/apis'
import { recordSource } from '@/core/blocks'
import { mapData } from '@/core/request'
import { daysBeforeOverdue, switchKeys } from '@facts/customerSetup'

export type SetupSwitch = keyof typeof switchKeys

const colourKeys = {
  overdueColour: 'yqdgjysdm',
  dueTodayColour: 'jrdgjysdm',
  sentBackColour: 'shdhysdm',
  classAColour: 'yxdaysdm',
  classBColour: 'yxdbysdm',
  classCColour: 'yxdcysdm',
  classDColour: 'yxddysdm',
  classEColour: 'yxdeysdm',
  classFColour: 'yxdfysdm',
} as const
export type SetupColour = keyof typeof colourKeys

const keys = { ...switchKeys, ...colourKeys, daysBeforeOverdue } as const
type SetupName = keyof typeof keys

/** How a store handles its customers. */
export type CrmSetup = Partial<Record<SetupSwitch, number | string | null> & Record<SetupColour, string | null>> & {
  /** So many days before a follow-up is overdue, its staff are reminded. */
  daysBeforeOverdue?: number | string | null
}
type SentSetup = Partial<Record<(typeof keys)[SetupName], unknown>>

const readSetup = (sent: SentSetup | null) =>
  Object.fromEntries(Object.entries(keys).map(([name, key]) => [name, sent?.[key]])) as CrmSetup

const sentSetup = (setup: CrmSetup): SentSetup =>
  Object.fromEntries(Object.entries(setup).map(([name, value]) => [keys[name as SetupName], value]))

export const isOn = (setup: CrmSetup | undefined, name: SetupSwitch) => Number(setup?.[name]) === 1

export const loadCrmSetup = async () =>
  mapData(await crmApi.get<SentSetup | null>('/setup/info', undefined, { quiet: true }), readSetup)

/** Settings that aren't named keep their values. */
export const saveCrmSetup = (changes: CrmSetup, okText: string) =>
  crmApi.post('/setup/save', sentSetup(changes), { okText })

/** Read with `useRecord`; whoever saves a setting reloads it. */
export const crmSetup = recordSource(loadCrmSetup)
