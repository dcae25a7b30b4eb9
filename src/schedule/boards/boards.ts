import { bookingKinds, type BookingKind } from '@/common/slots'
import type { Guest } from './guest'

/** What the control book (摄控本) and the day tables (摄控日表) differ in as data. */
export interface Board {
  /** The kinds of guests by the names on their tabs, in their order. */
  kinds: Partial<Record<BookingKind, string>>
  /** The field that names a row when it gets a colour. */
  colourKey: (kind: BookingKind) => keyof Guest
  /** Its menus offer colours that are switched off too. */
  offersAllColours: boolean
  marksArrearsOfColouredRows: boolean
}

export const controlBook: Board = {
  kinds: {
    homeVisit: '爱婴上门',
    shooting: '拍照客人',
    selection: '选片客人',
    fineLook: '精修看版客人',
    designLook: '设计看版客人',
    pickup: '取件客人',
    service: '服务客人',
  },
  colourKey: (kind) => (kind === 'pickup' ? 'arrangeSubId' : bookingKinds[kind].rowId),
  offersAllColours: false,
  marksArrearsOfColouredRows: true,
}

const { fineLook: _, ...olderKinds } = controlBook.kinds

export const dayTables: Board = {
  kinds: { ...olderKinds, designLook: '看版客人' },
  colourKey: (kind) => (bookingKinds[kind].rowId === 'photoId' ? 'photoId' : 'arrangeId'),
  offersAllColours: true,
  marksArrearsOfColouredRows: false,
}

export const kindsOf = (board: Board) => Object.keys(board.kinds) as BookingKind[]

/** As requests, links and the local store name a kind. */
export const searchTypeOf = (kind: BookingKind) => String(bookingKinds[kind].searchType)
export const kindOf = (searchType: unknown, board = controlBook) =>
  kindsOf(board).find((kind) => searchTypeOf(kind) === String(searchType))
