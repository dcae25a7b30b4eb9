import { stageState } from '@/common/order-lists'
import { crewTitles, laterWorkTitles, meantSpot, withMain, type ClerkEntry, type CrewedSpot } from '@/common/rounds'
import { omit } from '@/core/helpers/omit'
import type { ImportingStage } from '../stages'
import type { ArrangedStaff, FilmCrew, RecordedRound, ShootingCrew, StageCrew } from './stageRecord'
import type { ShareSetting } from './stageRecord.api'

interface RecordDefinition {
  /** The lists of staff with their titles; the user stands in for the first. */
  crew: Partial<Record<StageCrew, string>>
  /** Who earns by the stage, as settings of shares number them. */
  posts: number[]
  /** The settings of the add-on sales count too. */
  earnsLate?: true
  hasFilm?: true
  /** What its refusals call the remark's picture. */
  picture: string
}

export const recordDefinitions: Record<ImportingStage['key'], RecordDefinition> = {
  takePhotos: { crew: omit(crewTitles, 'selectClerks'), posts: [3, 4, 5, 6, 7, 8], hasFilm: true, picture: '头像图片' },
  retouching: {
    crew: { beginnerClerks: laterWorkTitles.beginnerClerks },
    posts: [9],
    hasFilm: true,
    picture: '备注图片',
  },
  exquisiteRepair: {
    crew: { refinerClerks: laterWorkTitles.refinerClerks },
    posts: [11],
    earnsLate: true,
    picture: '备注图片',
  },
  design: {
    crew: { designerClerks: laterWorkTitles.designerClerks },
    posts: [13],
    earnsLate: true,
    picture: '头像图片',
  },
}

export const filmCrewTitles: Record<FilmCrew, string> = {
  cameramanClerks: '摄像师',
  editorClerks: '剪辑师',
  producerClerks: 'MV制作人',
}

export const resultsOf = ({ name }: { name: string }) => [
  { value: stageState.done, label: `${name}已完成` },
  { value: stageState.running, label: `${name}进行中` },
  { value: stageState.waiting, label: `${name}未完成` },
]

const [early, late] = [1, 2]

/** Whether the store gives the stage's staff their shares by itself. */
export function sharesAutomatically(settings: ShareSetting[], { posts, earnsLate }: RecordDefinition) {
  let isOn = false
  for (const { type, status, settingItems } of settings) {
    if (Number(type) === early || (earnsLate && Number(type) === late && !isOn))
      isOn = Number(status) === 1 && (settingItems ?? []).some(({ clerkType }) => posts.includes(Number(clerkType)))
  }
  return isOn
}

export type SpotArrangement = CrewedSpot & {
  photoArrange: { operatorTime?: string | null }
  photographerId?: number | '' | null
  remark?: string | null
  imgUrl?: string | null
}

const spotOf = ({ photoArrange }: SpotArrangement) => photoArrange.scenicName || '无景点'
export const arrangementsAt = (spot: string, all: SpotArrangement[]) => all.filter((one) => spotOf(one) === spot)

/** Where a record belongs by now: to its arrangement, which may have got another spot since, whoever else shoots there. */
export function recordedAt(
  { photoId, scenicName = '' }: Pick<RecordedRound, 'photoId' | 'scenicName'>,
  all: SpotArrangement[],
) {
  const own = all.find(({ photoArrange }) => photoArrange.id === photoId)
  const spot = own ? spotOf(own) : scenicName
  return {
    spot,
    arrangements: own ? [own] : arrangementsAt(spot, all),
    // the state was meant for all who shoot at the former spot
    moved: spot === scenicName ? undefined : { scenicName: spot, isAllOk: '0' },
  }
}

/** What is to be recorded with the shooting that the row means: a later day at the same spot is still to come. */
export function withoutLaterDays(all: SpotArrangement[], photoId: number | '' | undefined) {
  const dayOf = (spot?: SpotArrangement['photoArrange']) => spot?.photographerStartDate?.slice(0, 10) ?? ''
  const spots = all.map(({ photoArrange }) => photoArrange)
  const meantDay = dayOf(meantSpot(spots, photoId))
  const isLater = (spot: SpotArrangement['photoArrange']) => meantDay !== '' && dayOf(spot) > meantDay
  return all.filter(
    ({ photoArrange }) =>
      !isLater(photoArrange) || spots.every((spot) => isLater(spot) || spot.scenicName !== photoArrange.scenicName),
  )
}

/**
 * Of a spot that was arranged several times, `lead` gives the photographers and is what the record belongs to; `latest`
 * gives all else. Arrangements without photographers or without a time give way to those that have them.
 */
export function decidingOf(arrangements: SpotArrangement[]) {
  const isStaffed = (one: SpotArrangement) => Boolean(one.photographerClerks?.length)
  const firstStaffed = arrangements.find(isStaffed)
  const counting = arrangements.filter((one, place) => {
    if (!isStaffed(one)) return !arrangements.slice(0, place).some(isStaffed)
    const { photographerStartDate, photographerEndDate } = one.photoArrange
    return photographerStartDate || photographerEndDate || !firstStaffed!.photoArrange.photographerEndDate
  })
  const since = arrangements[0]?.photoArrange.operatorTime ?? ''
  return {
    lead: counting.findLast((one) => !isStaffed(one) || (one.photoArrange.operatorTime ?? '') >= since),
    latest: counting.at(-1),
  }
}

/** Who shoots at a spot, as a new record proposes it. */
export function staffOfSpot(arrangements: SpotArrangement[]): ArrangedStaff {
  const { lead, latest } = decidingOf(arrangements)
  const lists = Object.keys(recordDefinitions.takePhotos.crew) as ShootingCrew[]
  return {
    ...Object.fromEntries(lists.map((list) => [list, latest?.[list] ?? []])),
    photographerClerks: lead?.photographerClerks ?? [],
  }
}

/**
 * A record's lists of staff as they are sent, each entry with all that is `known` of it. An empty one takes its staff off
 * the work; one that is unknown is left out.
 */
export const staffOf = <List extends string>(
  form: Partial<Record<List, ClerkEntry[]>>,
  lists: List[],
  mark?: Parameters<typeof withMain>[1],
  known: (list: List) => ClerkEntry[] | null | undefined = () => [],
) => Object.fromEntries(lists.flatMap((list) => (form[list] ? [[list, withMain(form[list], mark, known(list))]] : [])))

export const mainIdOf = (clerks: ClerkEntry[] | undefined) => clerks?.[0]?.clerkId ?? ''

export const videoKinds = ['mp4', 'avi', 'mov']

export function videoRefusal({ name, size }: Pick<File, 'name' | 'size'>) {
  if (!videoKinds.includes(name.split('.').at(-1)!.toLowerCase())) return '上传视频只能是 mp4、avi、mov格式!'
  return size > 800 * 1024 ** 2 ? '上传视频大小不能超过 800MB!' : undefined
}
