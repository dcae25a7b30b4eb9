/** The customer service's keys for a store's settings, most of them initials of Chinese labels, by what they decide. */
export const switchKeys = {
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
  isSpouseUnique: 'isSpouseUnique',
  auditsUseless: 'kzwxsh',
  auditsReservedOrders: 'blddsh',
  auditsPostponing: 'kzgjsjhysh',
  auditsHighSeas: 'yrghsh',
  remindsOfUnallotted: 'kzdfptx',
  remindsOfTransfers: 'kzzytx',
  remindsDeveloperOfOrders: 'cdsftxlrr',
  remindsHeadsOfOrders: 'cdsftxblczg',
  remindsOfOverdue: 'kzyyqtx',
  remindsOfAudits: 'kzdshtx',
  remindsOfDecisions: 'kzshjgtx',
  remindsOfRemarks: 'kzbztx',
} as const

export const daysBeforeOverdue = 'kzjjyqqjttx' as const
