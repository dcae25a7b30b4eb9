import type { Studio } from '../../kernel/records'
import { keyOf, type Round } from './records'

/** The schemes of a round; the one that its order names comes first. */
export function schemesOf({ collection }: Studio, round: Readonly<Round>) {
  const named = collection('photoSchemes').find(round.photoSchemeId)
  const own = collection('photoSchemes').where(keyOf(round))
  return named ? [named, ...own.filter(({ id }) => id !== named.id)] : own
}
