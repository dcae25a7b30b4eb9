import { erpApi, openPlatform } from '@/common/apis'
import { optionSource, recordSource, useOptions } from '@/core/blocks'
import { mapData } from '@/core/request'

interface Dictionary {
  dictType: string
  code: string
}

/** Whoever serves a store and whoever sells to it follow it up alike, and call it differently. */
export const followUps = {
  service: {
    word: '回访',
    results: { dictType: '31', code: 'A_RETURN_TYPE' },
    /** Which service keeps the labels. */
    keeper: openPlatform,
  },
  sales: { word: '跟进', results: { dictType: '30', code: 'A_FOLLOW_TYPE' }, keeper: erpApi },
}
export type FollowUpKind = keyof typeof followUps

export const methods: Dictionary = { dictType: '6', code: 'RETURN_MOTHOD' }
const labels: Dictionary = { dictType: '33', code: 'STORE_LABEL' }

interface Entry {
  id: number
  value: string
}
const loadEntries = (getData: Dictionary) =>
  erpApi.post<Entry[]>('product/dict/getData', undefined, { getData: { ...getData } })

export const entriesOf = optionSource(async (dictionary: Dictionary) =>
  mapData(await loadEntries(dictionary), (entries) => (entries ?? []).map(({ id, value: name }) => ({ id, name }))),
)

export const loadLabels = () => loadEntries(labels)
export const addLabel = (kind: FollowUpKind, value: string) =>
  followUps[kind].keeper.post('product/dict/add', { ...labels, value })
export const deleteLabel = (kind: FollowUpKind, id: number | string) =>
  followUps[kind].keeper.del(`product/dict/del/${id}`)

/** What was talked about with a store. */
export interface Contact {
  id?: number
  /** Who did. */
  name: string
  returnMothodValue: string
  returnResultValue: string
  returnVisit: string
}

export interface StoreLabel {
  id: number
  labelId: number
  labelValue: string
}

const most = 10

/** The newest ten, with the store's labels. */
export const loadContacts = async (storeId: number) =>
  mapData(
    await openPlatform.anyCode.post<{ content: Contact[] | null; storeLabels: StoreLabel[] | null }>(
      'sorvane/return/getStoreReturn',
      { pageNumber: 1, pageSize: most, storeId },
    ),
    ({ content, storeLabels }) => ({ list: content, storeLabels: storeLabels ?? [] }),
  )

/** How often somebody has got in touch with a store, as far as its newest contacts tell: no report says so. */
export const contactCount = recordSource(async (storeId: number) =>
  mapData(await loadContacts(storeId), ({ list }) => {
    const count = list?.length ?? 0
    return { text: count < most ? count : `${most}+` }
  }),
)

interface NewContact {
  storeId: number
  returnMothodId: number | ''
  returnResultId: number | ''
  returnVisit: string
  storeLabelList: StoreLabel[]
}
export async function saveContact(contact: NewContact) {
  const saved = await openPlatform.post('sorvane/return/addStoreReturn', contact)
  void useOptions(contactCount, contact.storeId).reload()
  return saved
}

export const attachLabel = (storeId: number, { id: labelId, value: labelValue }: Entry) =>
  openPlatform.post('sorvane/label/addStoreLabel', { storeId, labelId, labelValue })
export const detachLabel = (storeId: number, { id }: StoreLabel) =>
  openPlatform.post('sorvane/label/delStoreLabel', { storeId, id })
