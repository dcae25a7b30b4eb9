import type { PackageBasics } from '../package'

/** The fields that both forms have, before anything is entered. */
export const blankBasics = () =>
  ({
    id: '',
    seryName: '',
    seryPrice: '',
    advanceAmount: '',
    originalPrice: '',
    falseBrowserNum: '',
    falseSaleNum: '',
    serviceTerm: '',
    viewOriginal: 0,
    viewPreliminary: 0,
    viewIntensive: 0,
    viewDesign: 0,
    imgUrls: [],
    seryRelationIds: [],
    seryRelations: [],
  }) satisfies PackageBasics
