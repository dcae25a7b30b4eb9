import { signedInUser } from '@/common/session'
import { bookingKinds, type BookingKind } from '@/common/slots'
import { loadGroupStores } from '@/common/stores'
import { mapData } from '@/core/request'
import { loadGuests } from './board.api'
import { searchTypeOf } from './boards'
import type { BoardRow } from './guest'

type NamedGuest = Pick<BoardRow, 'orderNum' | 'storeId'> &
  Partial<Record<(typeof bookingKinds)[BookingKind]['rowId'], number | ''>>

/** The row of a guest as it is now, whichever day or store of the group a colleague has moved it to; undefined when it has gone. */
export async function findGuest(kind: BookingKind, guest: NamedGuest) {
  const { storeId } = signedInUser()
  const { columnType, storeTypeId, rowId } = bookingKinds[kind]
  const group = await loadGroupStores({ quiet: true })
  const others = group.ok ? group.data.map(({ id }) => id) : []
  const found = await loadGuests({
    searchType: searchTypeOf(kind),
    columnType,
    storeTypeId: String(storeTypeId),
    storeIds: [...new Set([storeId, guest.storeId ?? storeId, ...others])],
    storeGroupIds: [storeId],
    storeId,
    startDate: '',
    endDate: '',
    queryText: guest.orderNum,
  })
  return mapData(found, (rows) => rows?.find((row) => row[rowId] === guest[rowId]))
}
