import { daysBeforeOverdue, switchKeys } from '../../facts/customerSetup'
import type { Studio } from '../kernel/records'

/** The keys by which the page sends the settings, and by which they are stored, by what they decide. */
export const setupKeys = { ...switchKeys, hideClosedChannels: 'hideClosedChannels', daysBeforeOverdue } as const
type SetupName = keyof typeof setupKeys

const usualCrmSetup: CrmSetup = {
  uselessNeedsRemark: true,
  uselessNeedsPicture: false,
  orderNeedsPackage: true,
  hasPurifying: false,
  returnNeedsRemark: true,
  returnNeedsPicture: false,
  takesPhoneOnlyLeads: true,
  headsFollowUp: true,
  developerIsEditable: true,
  followProcess: false,
  isMobileHidden: false,
  auditsUseless: true,
  auditsReservedOrders: false,
  auditsPostponing: false,
  auditsHighSeas: false,
  isSpouseUnique: true,
  hideClosedChannels: false,
  remindsOfUnallotted: true,
  remindsOfTransfers: true,
  remindsDeveloperOfOrders: true,
  remindsHeadsOfOrders: true,
  daysBeforeOverdue: null,
  remindsOfOverdue: true,
  remindsOfAudits: true,
  remindsOfDecisions: true,
  remindsOfRemarks: true,
}

/** How a store handles its customers. */
export type CrmSetup = { [Name in SetupName]: Name extends 'daysBeforeOverdue' ? number | string | null : boolean }

/** One per store, with the store's id. Switches are 1 and 0 there. */
export type StoredCrmSetup = { id: number } & Record<(typeof setupKeys)[SetupName], number | string | null>

export const asStored = (setup: Partial<CrmSetup>) =>
  Object.fromEntries(
    Object.entries(setup).map(([name, value]) => [
      setupKeys[name as SetupName],
      typeof value === 'boolean' ? Number(value) : value,
    ]),
  ) as Partial<StoredCrmSetup>

export const storedSetupOf = ({ collection }: Studio, storeId: number): Readonly<StoredCrmSetup> =>
  collection('crmSetups').find(storeId) ?? ({ ...asStored(usualCrmSetup), id: storeId } as StoredCrmSetup)

export function crmSetupOf(studio: Studio, storeId: number) {
  const stored = storedSetupOf(studio, storeId)
  const switches = Object.entries(setupKeys).map(([name, key]) => [name, Number(stored[key]) === 1])
  return { ...Object.fromEntries(switches), daysBeforeOverdue: stored[setupKeys.daysBeforeOverdue] } as CrmSetup
}

declare module '../kernel/records' {
  interface RecordKinds {
    crmSetups: StoredCrmSetup
  }
}
