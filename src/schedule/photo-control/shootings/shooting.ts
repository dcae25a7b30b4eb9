import { bookingOf, datesOf, type DoorTeam } from '@/common/booking'
import {
  crewTitles,
  withMain,
  type ClerkEntry,
  type CrewList,
  type PhotoArrange,
  type ShootingInfo,
} from '@/common/rounds'
import { entryOf, type Entry, type Placing } from '../entries'

const crewLists = [...Object.keys(crewTitles), 'inviteClerks', 'netSalesClerks'] as CrewList[]

export interface ShootingForm
  extends
    Placing,
    Pick<PhotoArrange, 'scenicName' | 'scenicType' | 'teamId' | 'teamName' | 'address' | 'studioId' | 'remark'> {
  /** The spot chosen in the dialog. */
  scenicId2: number | ''
  crew: Record<CrewList, ClerkEntry[]>
}

/** `stored` holds the fields that the dialog doesn't edit. */
export type Shooting = Entry<ShootingForm> & { stored: PhotoArrange }

const eachList = (clerks: (list: CrewList) => ClerkEntry[]) =>
  Object.fromEntries(crewLists.map((list) => [list, clerks(list)])) as ShootingForm['crew']

export function shootingOf(info: ShootingInfo, changes: Partial<ShootingForm> = {}): Shooting {
  const stored = info.photoArrange
  const form: ShootingForm = {
    storeId: stored.photoStoreId || stored.storeId,
    booking: bookingOf(stored.photographerStartDate, stored.photographerEndDate),
    isUseSchedule: Number(stored.isUseSchedule ?? 1),
    scenicId2: '',
    scenicName: stored.scenicName,
    scenicType: stored.scenicType,
    teamId: Number(stored.teamId) > 0 ? stored.teamId : '',
    teamName: stored.teamName,
    address: stored.address,
    studioId: stored.studioId,
    remark: stored.remark ?? '',
    crew: eachList((list) => info[list] ?? []),
    ...changes,
  }
  return { ...entryOf(stored.id, form), stored }
}

export function sentShooting({ stored, form }: Shooting, studioName: string): ShootingInfo {
  const { storeId, booking, isUseSchedule, crew, ...fields } = form
  const { start, end } = datesOf(booking)
  return {
    photoArrange: {
      ...stored,
      ...fields,
      studioName,
      photoStoreId: Number(storeId),
      photographerStartDate: start,
      photographerEndDate: end,
      isUseSchedule: Number(isUseSchedule),
    },
    ...eachList((list) => withMain(crew[list], Number)),
  }
}

/** A door team brings its photographer, guide and selector; without one, these posts are empty. */
export function takeTeam(form: ShootingForm, team: DoorTeam | undefined) {
  const listOf = (clerkId?: number | '' | null, clerkName = '') =>
    clerkId ? [{ clerkId, clerkName, storeId: team?.storeId }] : []
  form.teamId = team?.id ?? ''
  form.teamName = team?.teamName ?? ''
  form.crew.photographerClerks = listOf(team?.photographerId, team?.photographer)
  form.crew.guidanceClerks = listOf(team?.guidanceId, team?.guidance)
  form.crew.selectClerks = listOf(team?.selectId, team?.selectner)
}
