import type { Studio } from '../kernel/records'

/** The keys by which the page sends the settings, and by which they are stored, by what they decide. */
export const setupKeys = {
  uselessNeedsRemark: 'wykzbzbt',
  uselessNeedsPicture: 'wykztpbc',
  orderNeedsPackage: 'ddstxbx',
  hasPurifying: 'zjkztchj',
  returnNeedsRemark: 'msdhyybzbc',
  returnNeedsPicture: 'msdhyytpbc',
  takesPhoneOnlyLeads: 'cjsqsjhjrcrm',
  headsFollowUp: 'zgsfjsgjkz',
  developerIsEditable: 'bjkfr',
  followProcess: 'followProcess',
  isMobileHidden: 'isMobileHidden',
  auditsUseless: 'kzwxsh',
  auditsReservedOrders: 'blddsh',
  auditsPostponing: 'kzgjsjhysh',
  auditsHighSeas: 'yrghsh',
  isSpouseUnique: 'isSpouseUnique',
  hideClosedChannels: 'hideClosedChannels',
  remindsOfUnallotted: 'kzdfptx',
  remindsOfTransfers: 'kzzytx',
  remindsDeveloperOfOrders: 'cdsftxlrr',
  remindsHeadsOfOrders: 'cdsftxblczg',
  daysBeforeOverdue: 'kzjjyqqjttx',
  remindsOfOverdue: 'kzyyqtx',
  remindsOfAudits: 'kzdshtx',
  remindsOfDecisions: 'kzshjgtx',
  remindsOfRemarks: 'kzbztx',
} as const
type SetupName = keyof typeof setupKeys

const usualCrmSetup = {
  uselessNeedsRemark: 1,
  uselessNeedsPicture: 0,
  orderNeedsPackage: 1,
  hasPurifying: 0,
  returnNeedsRemark: 1,
  returnNeedsPicture: 0,
  takesPhoneOnlyLeads: 1,
  headsFollowUp: 1,
  developerIsEditable: 1,
  followProcess: 0,
  isMobileHidden: 0,
  auditsUseless: 1,
  auditsReservedOrders: 0,
  auditsPostponing: 0,
  auditsHighSeas: 0,
  isSpouseUnique: 1,
  hideClosedChannels: 0,
  remindsOfUnallotted: 1,
  remindsOfTransfers: 1,
  remindsDeveloperOfOrders: 1,
  remindsHeadsOfOrders: 1,
  daysBeforeOverdue: null as number | string | null,
  remindsOfOverdue: 1,
  remindsOfAudits: 1,
  remindsOfDecisions: 1,
  remindsOfRemarks: 1,
}

/** How a store handles its customers. */
export type CrmSetup = typeof usualCrmSetup

/** One per store, with the store's id. */
export type StoredCrmSetup = { id: number } & { [Name in SetupName as (typeof setupKeys)[Name]]: CrmSetup[Name] }

export const asStored = (setup: Partial<CrmSetup>) =>
  Object.fromEntries(
    Object.entries(setup).map(([name, value]) => [setupKeys[name as SetupName], value]),
  ) as Partial<StoredCrmSetup>

export const storedSetupOf = ({ collection }: Studio, storeId: number): Readonly<StoredCrmSetup> =>
  collection('crmSetups').find(storeId) ?? ({ ...asStored(usualCrmSetup), id: storeId } as StoredCrmSetup)

export function crmSetupOf(studio: Studio, storeId: number) {
  const stored = storedSetupOf(studio, storeId)
  return Object.fromEntries(Object.entries(setupKeys).map(([name, key]) => [name, stored[key]])) as CrmSetup
}

declare module '../kernel/records' {
  interface RecordKinds {
    crmSetups: StoredCrmSetup
  }
}
