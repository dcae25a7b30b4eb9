import { stageStates } from '../../../facts/orders'
import type { Arrangement } from './records'

type Spot = Readonly<Pick<Arrangement, 'id' | 'photographerStartDate' | 'photographerStatus'>>

export const isOpen = ({ photographerStatus }: Spot) => photographerStatus !== stageStates.done

/**
 * Which of a customer's spots is meant: they may lie on several days. It is the named one, or else the next that is still to
 * be shot; once all are, the last. Whatever shows, moves or counts a shooting asks here.
 */
export function meantSpot<Own extends Spot>(spots: readonly Own[], photoId?: unknown): Own | undefined {
  const named = spots.find(({ id }) => id === Number(photoId))
  if (named && isOpen(named)) return named
  const booked = spots
    .filter((spot) => spot.photographerStartDate)
    .toSorted((one, other) => one.photographerStartDate.localeCompare(other.photographerStartDate))
  return booked.find(isOpen) ?? spots.find(isOpen) ?? booked.at(-1) ?? spots[0]
}

/** The spots that are shot together with the meant one, which is among them: one booking for the customer. */
export const shotWith = <Own extends Spot>(spots: readonly Own[], meant: Own | undefined): Own[] =>
  spots.filter(
    (spot) => meant && spot.photographerStartDate === meant.photographerStartDate && isOpen(spot) === isOpen(meant),
  )
