import type { Rounds, SpotLine } from '@/common/packageRounds'
import { placeSpotRow, type ListedSpot } from '@/common/round-lines'
import { numberRounds } from '../package'
import { spotLine } from '../package-fields/lines'

export function addRound({ seryGrowScenics, seryGrowProducts, seryGrowServiceProducts }: Rounds) {
  const growNum = seryGrowScenics.length + 1
  seryGrowScenics.push({ growNum, seryScenics: [{}] })
  seryGrowProducts.push({ growNum, seryProducts: [] })
  seryGrowServiceProducts.push({ growNum, seryServiceProducts: [] })
}

/** Takes a round out of all lists; the later ones move up. */
export function removeRound(rounds: Rounds, place: number) {
  const { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts } = rounds
  for (const list of [seryGrowScenics, seryGrowProducts, seryGrowServiceProducts]) list.splice(place, 1)
  Object.assign(rounds, numberRounds(rounds))
}

export const placeSpot = (rows: SpotLine[], row: SpotLine, spot: ListedSpot) =>
  placeSpotRow(rows, row, spotLine(spot), { growNum: row.growNum })
