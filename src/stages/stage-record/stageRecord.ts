import type { OrderRow } from '@/common/order-lists'
import type { ClerkEntry } from '@/common/rounds'

export type ShootingCrew =
  `${'photographer' | 'photoAssistant' | 'dresser' | 'dresserAssistant' | 'guidance' | 'guidanceAssistant'}Clerks`
export type StageCrew = ShootingCrew | `${'beginner' | 'refiner' | 'designer'}Clerks`
export type FilmCrew = `${'cameraman' | 'editor' | 'producer'}Clerks`
type ResultField = `${'photographer' | 'beginner' | 'refiner' | 'designer'}Status`

/** What a record needs of a row. */
export type RecordedRound = Pick<
  OrderRow,
  'orderId' | 'orderNum' | 'growNum' | 'arrangeId' | 'arrangeNum' | 'customerId' | 'customerName' | 'motherMobile'
> & {
  photoId?: number | ''
  scenicName?: string
} & Partial<Record<ResultField, string | number>>

interface Remarked {
  remark: string
  imgUrl: string
}

/** How the stage went. Laid over an import's header, it is the body of `updateOrderArrange`. */
export interface StageResult
  extends Remarked, Partial<Record<ResultField, string>>, Partial<Record<StageCrew, ClerkEntry[]>> {
  isAutoAchievement: number
  arrangeId: number
  /** At the shooting: the arrangement of the chosen spot. */
  photoId: number | ''
  /** The store to which the photos are synced afterwards. */
  synchroni: number | ''
  scenicName?: string
  photographerId?: number | ''
  dresserId?: number | ''
  guidanceId?: number | ''
  isAllOk?: string
}

/** The whole body of `updateOrderArrange` for the MV. */
export interface FilmResult extends Remarked, Partial<Record<FilmCrew, ClerkEntry[]>> {
  orderId: number
  growNum: number
  mvStatus: string
  /** The stage at which it was recorded. */
  status: string
}

/** Who was arranged when a record was typed. It goes with the record: who is arranged since then goes before the typed ones. */
export type ArrangedStaff = Partial<Record<StageCrew | FilmCrew, ClerkEntry[] | null>>

/** What staff record before an import. Nothing of it is saved yet; but for the videos it is plain data. */
export type StageRecord =
  | { media: 'photos'; result: StageResult; arranged: ArrangedStaff; importsNow: boolean }
  /** The videos are chosen and checked already; without any, only the result is to be saved. */
  | { media: 'videos'; result: FilmResult; arranged: ArrangedStaff; videos: File[] }
