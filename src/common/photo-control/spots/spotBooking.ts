import {
  clerkNames,
  clerksOf,
  crewTitles,
  withMain,
  type ClerkEntry,
  type CrewList,
  type ArrangedSpot,
  type CrewedSpot,
} from '@/common/rounds'
import { bookingOf, shootingKindOf, type DoorTeam } from '@/common/slots'
import { copyOf } from '@/core/helpers/copyOf'
import { bookingAfterMove, entryOf, sentTimes, type Entry, type Placing } from '../entries'
import type { EntryWords } from '../useEntrySaves'

const crewLists = [...Object.keys(crewTitles), 'inviteClerks', 'netSalesClerks'] as CrewList[]

export interface SpotForm extends Required<Placing>, Pick<ArrangedSpot, 'address' | 'studioId' | 'remark'> {
  spot: Pick<ArrangedSpot, 'scenicId' | 'scenicName' | 'scenicType'>
  crew: Record<CrewList, ClerkEntry[]>
}

/** `stored` holds the fields that the dialog doesn't edit, and `info` all that came with them. */
export type SpotBooking = Entry<SpotForm> & { stored: ArrangedSpot; info: CrewedSpot }

/** Another spot was chosen earlier. */
const chosenSpot = ({ scenicId, scenicId2 }: ArrangedSpot) => scenicId2 || scenicId

const eachList = (clerks: (list: CrewList) => ClerkEntry[]) =>
  Object.fromEntries(crewLists.map((list) => [list, clerks(list)])) as SpotForm['crew']

/** `proposal` isn't stored: the user may save it. */
export function spotBookingOf(info: CrewedSpot, proposal: Partial<SpotForm> = {}): SpotBooking {
  const stored = info.photoArrange
  const { scenicName, scenicType, teamName } = stored
  const form: SpotForm = {
    storeId: stored.photoStoreId || stored.storeId,
    booking: bookingOf(stored.photographerStartDate, stored.photographerEndDate),
    isUseSchedule: Number(stored.isUseSchedule ?? 1),
    spot: { scenicId: chosenSpot(stored), scenicName, scenicType },
    team: { teamId: Number(stored.teamId) > 0 ? stored.teamId : '', teamName },
    address: stored.address,
    studioId: stored.studioId,
    remark: stored.remark ?? '',
    crew: eachList((list) => clerksOf(info[list])),
  }
  return { ...entryOf(stored.id, { ...form, ...proposal }, form), stored, info }
}

export function sentSpot({ stored, info, form }: SpotBooking, studioName: string): CrewedSpot {
  const { storeId, booking: _, isUseSchedule, spot, team, crew, ...fields } = form
  const { scenicId, ...spotNames } = spot
  const { start, end } = sentTimes(shootingKindOf(stored), form)
  return {
    ...info,
    photoArrange: {
      ...stored,
      ...fields,
      ...team,
      ...spotNames,
      scenicId2: scenicId === chosenSpot(stored) ? stored.scenicId2 : scenicId,
      studioName,
      photoStoreId: Number(storeId),
      photographerStartDate: start,
      photographerEndDate: end,
      isUseSchedule: Number(isUseSchedule),
    },
    ...eachList((list) => withMain(crew[list], Number, info[list])),
  }
}

const staffTitles = { inviteClerks: '邀约人', netSalesClerks: '网销', ...crewTitles }

/** For `takeInChanges`: what the parts of a spot's booking are called, and how those read that are taken as a whole. */
export const spotWords: EntryWords = {
  labels: {
    storeId: '门店',
    booking: '拍摄时间',
    isUseSchedule: '档期是否占用',
    spot: '景点',
    team: '上门团队',
    address: '地址',
    studioId: '影棚',
    remark: '备注',
    ...Object.fromEntries(crewLists.map((list) => [`crew.${list}`, staffTitles[list]])),
  },
  texts: {
    spot: ({ scenicName }: SpotForm['spot']) => scenicName,
    team: ({ teamName }: SpotForm['team']) => teamName,
    studioId: () => undefined,
    ...Object.fromEntries(crewLists.map((list) => [`crew.${list}`, clerkNames])),
  },
}

/** A door team brings its photographer, guide and selector; without one, these posts are empty. */
export function takeTeam(form: SpotForm, team: DoorTeam | undefined) {
  const listOf = (clerkId?: number | '' | null, clerkName = '') =>
    clerkId ? [{ clerkId, clerkName, storeId: team?.storeId }] : []
  form.team = { teamId: team?.id ?? '', teamName: team?.teamName ?? '' }
  form.crew.photographerClerks = listOf(team?.photographerId, team?.photographer)
  form.crew.guidanceClerks = listOf(team?.guidanceId, team?.guidance)
  form.crew.selectClerks = listOf(team?.selectId, team?.selectner)
}

/** Slots, studios and door teams belong to a store. Back in the first, they are as they were. */
export function leaveStore(row: SpotBooking) {
  const { form, was } = row
  const isBack = form.storeId === was.storeId
  form.booking = bookingAfterMove(row)
  form.studioId = isBack ? was.studioId : ''
  if (isBack && was.team.teamId) Object.assign(form, copyOf({ team: was.team, crew: was.crew }))
  else if (form.team.teamId) takeTeam(form, undefined)
}
