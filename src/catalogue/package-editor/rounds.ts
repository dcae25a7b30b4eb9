import { placeSpotRow, type ListedSpot } from '@/common/round-lines'
import { numberShootings, type Shootings, type SpotLine } from '../package'
import { spotLine } from '../package-fields/lines'

export function addShooting({ seryGrowScenics, seryGrowProducts, seryGrowServiceProducts }: Shootings) {
  const growNum = seryGrowScenics.length + 1
  seryGrowScenics.push({ growNum, seryScenics: [{}] })
  seryGrowProducts.push({ growNum, seryProducts: [] })
  seryGrowServiceProducts.push({ growNum, seryServiceProducts: [] })
}

/** Takes a shooting out of all lists; the later ones move up. */
export function removeShooting(shootings: Shootings, place: number) {
  const { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts } = shootings
  for (const list of [seryGrowScenics, seryGrowProducts, seryGrowServiceProducts]) list.splice(place, 1)
  Object.assign(shootings, numberShootings(shootings))
}

export const placeSpot = (rows: SpotLine[], row: SpotLine, spot: ListedSpot) =>
  placeSpotRow(rows, row, spotLine(spot), { growNum: row.growNum })
