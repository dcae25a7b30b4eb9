import { sharePosts } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { factsOf, hostsOf, type RoundFacts } from '../common/orders/orderRow'
import { liveRoundsOf, staffOf, type Order, type Round, type Staff, type StageName } from '../common/orders/records'
import type { Appointment } from '../common/schedule/records'
import { mediaOf } from '../common/stages/photoFigures'
import type { Studio } from '../kernel/records'
import { remember } from '../kernel/remember'

/**
 * What staff do, with the codes by which pages ask for it: those of shares, of evaluations (`rated`) and of analyses.
 */
export const workKinds = {
  taker: { share: sharePosts.taker },
  secondTaker: { share: sharePosts.secondTaker },
  photographer: { share: sharePosts.photographer, rated: 1, analysed: 0 },
  secondPhotographer: { share: sharePosts.secondPhotographer },
  photoAssistant: { share: sharePosts.photoAssistant, rated: 9, analysed: 3 },
  dresser: { share: sharePosts.dresser, rated: 3, analysed: 1 },
  secondDresser: { share: sharePosts.secondDresser },
  dresserAssistant: { share: sharePosts.dresserAssistant, rated: 11, analysed: 4 },
  guidance: { share: sharePosts.guidance, rated: 2, analysed: 2 },
  secondGuidance: { share: sharePosts.secondGuidance },
  guidanceAssistant: { share: sharePosts.guidanceAssistant, rated: 10, analysed: 5 },
  beginner: { share: sharePosts.beginner, rated: 5, analysed: 6 },
  select: { share: sharePosts.selector, rated: 4, analysed: 7 },
  secondSelect: { share: sharePosts.secondSelector },
  refiner: { share: sharePosts.refiner, rated: 7, analysed: 8 },
  lookRefiner: { share: sharePosts.lookRefiner, rated: 13, analysed: 9 },
  designer: { share: sharePosts.designer, rated: 6, analysed: 10 },
  lookDesigner: { share: sharePosts.lookDesigner, rated: 12, analysed: 11 },
  service: { share: sharePosts.service },
  sender: { analysed: 12 },
  handOver: { rated: 8, analysed: 13 },
} as const
export type WorkKind = keyof typeof workKinds

/** One person's work at one thing: a spot of a shooting, a stage of a round, a service, a product. */
export interface WorkLine {
  kind: WorkKind
  /** Of the thing. */
  id: number
  clerkId: number
  clerkName: string
  order: Readonly<Order>
  round: Readonly<Round>
  /** In which it is done. */
  storeId: number
  /** Moments; empty while there is none. */
  planned: string
  started: string
  finished: string
  /** People who shared a stage's photos have each done a part of them. */
  pieces: number
  /** Photos among them that the store has marked as 不核算. */
  uncounted: number
}
/** Of the thing that was worked at, whoever did it. */
export const workKey = ({ kind, id }: Pick<WorkLine, 'kind' | 'id'>) => `${kind}.${id}`

type Work = Partial<Pick<WorkLine, 'id' | 'storeId' | 'planned' | 'started' | 'finished' | 'pieces'>>

/** `serviceStatus`. */
const cancelled = 2

/** Whole pieces, of which the first people have one more where they can't be divided. */
const partOf = (pieces: number, people: number, place: number) => Math.ceil((pieces - place) / people)

function workOf(studio: Studio, facts: RoundFacts): WorkLine[] {
  const { round, order, spots, services, products, selection, fineLook, designLook, pickup } = facts
  const common = {
    id: round.id,
    order,
    round,
    storeId: order.storeId,
    planned: '',
    started: '',
    finished: '',
    pieces: 1,
    uncounted: 0,
  }
  const by = (kind: WorkKind, staff: readonly Staff[], work: Work) =>
    staff.map(({ clerkId, clerkName }): WorkLine => ({ kind, clerkId, clerkName, ...common, ...work }))
  const led = (kind: WorkKind, others: WorkKind, staff: readonly Staff[], work: Work) => [
    ...by(kind, staff.slice(0, 1), work),
    ...by(others, staff.slice(1), work),
  ]
  function stage(name: StageName, visit?: Appointment) {
    const { planned, started, finished, storeId, status, clerks } = round.stages[name]
    const work = { planned: visit?.arrangeStartDate || planned, started, finished, storeId }
    return { work, staff: status === stageStates.done ? clerks : hostsOf(clerks, visit) }
  }
  const ofVisit = (name: 'lookRefiner' | 'lookDesigner', visit?: Appointment) =>
    by(name, stage(name, visit).staff, stage(name, visit).work)
  /** Where no photos were imported, as many count as were agreed. */
  function ofPhotos(name: 'beginner' | 'refiner' | 'designer', agreed: number | '') {
    const { work, staff } = stage(name)
    const { photos } = mediaOf(studio, round, photoStages[name])
    const uncounted = photos.filter(({ accountingStatus }) => accountingStatus === 0).length
    return by(name, staff, work).map((line, place) => ({
      ...line,
      pieces: partOf(photos.length || Number(agreed), staff.length, place),
      uncounted: partOf(uncounted, staff.length, place),
    }))
  }

  const isFirst = liveRoundsOf(studio, order.id)[0]?.id === round.id
  const opened = { started: order.createTime, finished: order.createTime }
  const selected = stage('select', selection)
  return [
    ...(isFirst ? led('taker', 'secondTaker', order.orderClerks, opened) : []),
    ...spots.flatMap((spot) => {
      const { id, photographerStartDate: planned, finished, photoStoreId } = spot
      const work = { id, planned, finished, storeId: photoStoreId || order.storeId }
      return [
        ...led('photographer', 'secondPhotographer', spot.photographerClerks, work),
        ...by('photoAssistant', spot.photoAssistantClerks, work),
        ...led('dresser', 'secondDresser', spot.dresserClerks, work),
        ...by('dresserAssistant', spot.dresserAssistantClerks, work),
        ...led('guidance', 'secondGuidance', spot.guidanceClerks, work),
        ...by('guidanceAssistant', spot.guidanceAssistantClerks, work),
      ]
    }),
    ...ofPhotos('beginner', round.originalPhotoNum),
    ...led('select', 'secondSelect', selected.staff, selected.work),
    ...ofPhotos('refiner', round.refinedNum),
    ...ofVisit('lookRefiner', fineLook),
    ...ofPhotos('designer', round.designerCount),
    ...ofVisit('lookDesigner', designLook),
    ...services.flatMap((line) => {
      const { id, orderServiceClerks, serviceBeginTime: planned, finished, productNum: pieces, serviceStatus } = line
      return serviceStatus === cancelled ? [] : by('service', orderServiceClerks, { id, planned, finished, pieces })
    }),
    ...products.flatMap((product) => {
      const { id, sendedId, sendedTime, takedId, takedTime, productNum: pieces } = product
      const sent = { id, planned: round.stages.sended.planned, finished: sendedTime, pieces }
      const taken = { id, planned: pickup?.arrangeStartDate ?? '', finished: takedTime, pieces }
      return [
        ...by('sender', staffOf(studio, [{ clerkId: sendedId }]), sent),
        ...by('handOver', staffOf(studio, [{ clerkId: takedId }]), taken),
      ]
    }),
  ]
}

/** All work of all stores, also what is only planned, for reports to choose from by time, person or store. */
export const workLines = (studio: Studio): readonly WorkLine[] =>
  remember(studio, 'work', () =>
    studio
      .collection('rounds')
      .where({ delType: 0 })
      .flatMap((round) => workOf(studio, factsOf(studio, round))),
  )
