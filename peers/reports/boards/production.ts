import { scheduleTypes } from '../../../facts/schedule'
import type { Production, ProductionRow } from '../../../src/reports/boards/production/production.api'
import { bookingsOn, placesOf, plannedSlots } from '../../common/schedule/places'
import { crewPosts } from '../../common/schedule/records'
import { isDayIn, monthOf, periodOf, type Period } from '../../figures/query'
import { workLines, type WorkKind } from '../../figures/work'
import { dayOf, daysBetween } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy, isAmong } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import { shareOf } from '../leads/query'
import { boardsPage } from './pages'

/** A longer period is told by month. */
const mostDays = 62

type IsAsked = (...people: number[]) => boolean

/** Home visits, each with what became of it. */
const visitsIn = (call: Call, period: Period, isAsked: IsAsked) =>
  bookingsOn(call, call.store.id, dayOf(period.from), period.until ? dayOf(period.until) : '9999')
    .filter(({ type }) => type === scheduleTypes.aiYing)
    .map((visit) => ({ ...visit, spot: call.collection('arrangements').find(visit.id)! }))
    .filter(({ spot }) => isAsked(...crewPosts.flatMap((post) => spot[`${post}Clerks`].map(({ clerkId }) => clerkId))))

/** The days on which work on photos was planned or finished, one for each round. */
function workDays(call: Call, period: Period, isAsked: IsAsked) {
  const work = workLines(call).filter(({ storeId, clerkId }) => storeId === call.store.id && isAsked(clerkId))
  const daysOf = (kind: WorkKind, moment: 'planned' | 'finished') => {
    const rounds = new Map(
      work.filter((line) => line.kind === kind).map((line) => [line.round.id, dayOf(line[moment])]),
    )
    return [...rounds.values()].filter((day) => day && isDayIn(period, day))
  }
  return {
    beginnerPlanned: daysOf('beginner', 'planned'),
    beginnerFinished: daysOf('beginner', 'finished'),
    refinerPlanned: daysOf('refiner', 'planned'),
    refinerFinished: daysOf('refiner', 'finished'),
    designerPlanned: daysOf('designer', 'planned'),
    designerFinished: daysOf('designer', 'finished'),
  }
}

/** Home visits and work on photos, day by day or month by month, and in all. */
function productionOf(call: Call): Production {
  const { store, body } = call
  const { channelIds: people = [] } = body as { channelIds?: number[] }
  const isAsked: IsAsked = (...own) => !people.length || isAmong(people, ...own)
  const period = periodOf(body)
  const visits = visitsIn(call, period, isAsked)
  const stages = workDays(call, period, isAsked)

  function rowOf(date: string, days: readonly string[]): ProductionRow {
    const own = new Set(days)
    const ofRow = visits.filter(({ start }) => own.has(dayOf(start)))
    const capacity = sumOf(days, (day) =>
      sumOf(plannedSlots(call, store.id, scheduleTypes.aiYing, day), ({ maximumCapacity }) => maximumCapacity),
    )
    const booked = placesOf(ofRow)
    const visited = placesOf(ofRow.filter(({ spot }) => spot.finished))
    const counts = Object.entries(stages).map(([name, found]) => [name, found.filter((day) => own.has(day)).length])
    return {
      date,
      capacity,
      booked,
      free: Math.max(0, capacity - booked),
      visited,
      bookedRate: shareOf(booked, capacity),
      visitedRate: shareOf(visited, booked),
      ...(Object.fromEntries(counts) as Record<keyof typeof stages, number>),
    }
  }

  const known = [...visits.map(({ start }) => dayOf(start)), ...Object.values(stages).flat()].toSorted()
  const first = dayOf(period.from) || known[0]
  const last = dayOf(period.until) || known.at(-1)
  const days = first && last ? daysBetween(first, last) : []
  const dates = groupBy(days, days.length > mostDays ? monthOf : dayOf)
  return { list: [...dates].map(([date, own]) => rowOf(date, own)), total: rowOf('合计', days) }
}

export const productionEndpoints = [
  route('post', 'sorvane/dataReport/getProductionData', boardsPage, (call) => ok(productionOf(call))),
]
