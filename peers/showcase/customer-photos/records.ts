import { blankPhotoSet, type PhotoSet } from '../samples/records'

/** Photos of a customer that a store shows to others. */
export interface SampleShare extends PhotoSet {
  id: number
  storeId: number
  /** The store that it was shared from, or the operator's for one of the samples; the own one otherwise. */
  originStoreId: number
  /** The sample that it was made from; 0 for the store's own photos. */
  sampleId: number
  /** Entries of the store dictionaries. */
  type: number
  style: number | ''
  sampleTitle: string
  /** 1 shown, 0 hidden. */
  status: number
  coverUrl: string
  /** The share's place among those of the same type and style; new ones have 0. */
  sort: number
  createTime: string
}

export const blankShare = {
  ...blankPhotoSet,
  type: 0,
  style: '' as number | '',
  sampleTitle: '',
  status: 1,
  coverUrl: '',
}

declare module '../../kernel/records' {
  interface RecordKinds {
    sampleShares: SampleShare
  }
}
